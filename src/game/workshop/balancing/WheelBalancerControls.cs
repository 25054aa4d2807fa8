namespace Kestrum;

/// <summary>The machine that finds out where a wheel is too heavy.</summary>
public sealed class WheelBalancerControls : Usable
{
    const float CoverSeconds = 0.4f;

    [Handed] readonly IWithMarks world = null!;

    public WheelBalancerSlot wheelBalancerSlot = null!;
    public Transform wheelCover = null!, shaft = null!;
    public RollingWheel rollingWheel = null!;
    public Vector3 coverOpen = new(270, 0, 0);

    /// <summary>Not all the way down, or nobody sees the wheel that he balances.</summary>
    public Vector3 coverAtWork = new(312, 0, 0);
    public SceneObject virtualCam = null!;
    public BalancingUIComponents balancingUI = null!;

    /// <summary>Nobody must balance what he would rather take away again.</summary>
    public override Offer? OtherNow => wheelBalancerSlot.isWheelAttached ? other : null;

    public override void UseOther(PlayerController player)
    {
        if (wheelBalancerSlot.carPart is { } wheel && wheel.IsAlive()) player.Hands.PutIntoHand(wheel);
    }

    public override void Use(PlayerController player)
    {
        if (wheelBalancerSlot.isWheelAttached) player.sm?.EnterOnNewLayer<StateBalancing>();
    }

    public override Need? NeededFor(PlayerController player) => wheelBalancerSlot.isWheelAttached ? null : new Need("prompt_no_wheel_attached");

    /// <summary>A wheel hides the shaft from whoever carries it there; once it is balanced, the machine hides the wheel.</summary>
    public override Entity? FindMeantBy(PlayerController player) =>
        !wheelBalancerSlot.isWheelAttached ? player.state.HeldPart is { Flags: { isWheel: true, isBalanced: false } } ? wheelBalancerSlot : null
        : wheelBalancerSlot.carPart is { Flags.isBalanced: true } wheel && !player.state.HoldsSomething() ? wheel : null;

    public void CloseWheelCover() => wheelCover.TurnLocallyTo(coverAtWork, CoverSeconds);
    public void OpenWheelCover() => wheelCover.TurnLocallyTo(coverOpen, CoverSeconds);
    public void SwitchCam(bool on) => virtualCam.Active = on;

    /// <summary>Shows where the machine is to who needs it.</summary>
    public void ToggleVisualization(bool on)
    {
        if (Object.Get<HighlightEffect>() is not { } outline) return;
        if (on) outline.ProfileLoad(world.highlightConfig.Outline);
        outline.highlighted = on;
    }

    public bool IsAttachedWheelBalanced() => wheelBalancerSlot.carPart is { Flags.isBalanced: true };
}
