namespace Kestrum;

/// <summary>The shaft that takes a wheel, and at once the machine turns it.</summary>
public sealed class WheelBalancerSlot : Usable, ICommanded
{
    const float SlideSeconds = 0.22f, ShaftLength = 0.4f;

    public Transform attachementPoint = null!;

    [NotAuthored] public MainCarPart? carPart { get; private set; }

    public bool isWheelAttached => carPart.IsAlive();
    public override Offer? MainNow => carPart is { Flags.isBalanced: false } ? main : null;
    public override Offer? OtherNow => isWheelAttached ? other : null;

    public override bool IsSeenThrough(PlayerState player) => carPart is { Flags.isBalanced: true } && player.HeldPart == null;

    public override void Use(PlayerController player) => Object.GetUpwards<WheelBalancerControls>()?.Use(player);
    public override void UseOther(PlayerController player) => Object.GetUpwards<WheelBalancerControls>()?.UseOther(player);

    public Need? NeededFor(ECommand command, PlayerController player) =>
        command == ECommand.AttachWheelToBalancer && isWheelAttached ? new Need("prompt_no_wheel_attached") : null;

    public void Do(ECommand command, PlayerController player)
    {
        if (command != ECommand.AttachWheelToBalancer || player.state.HeldPart is not { } wheel) return;
        player.Hands.SetHeldPartNull();
        Attach(wheel);
        player.world.asmSounds?.PlayInstalled3();
        player.assembler?.OnResetHeldPart(wheel);
        if (Object.GetUpwards<WheelBalancerControls>() is not { } machine) return;
        machine.ToggleVisualization(false);
        machine.Use(player);
    }

    public void Attach(MainCarPart wheel)
    {
        carPart = wheel;
        wheel.TakenFromPlace = () => RemoveIfPlaced(wheel);
        wheel.Flags.IsHeld = false;
        wheel.heldPart.PlaceAt(attachementPoint);
    }

    /// <summary>Along the shaft, as hands do it.</summary>
    public IEnumerator<Wait> Slide(bool on)
    {
        if (!isWheelAttached || Object.GetUpwards<WheelBalancerControls>() is not { } machine) yield break;
        Vector3 end = attachementPoint.PointToLocal(attachementPoint.Position - machine.Transform.Right * ShaftLength);
        if (on) carPart!.Transform.LocalPosition = end;
        Tween sliding = carPart!.Transform.MoveLocallyTo(on ? default : end, SlideSeconds);
        while (sliding.IsRunning) yield return Wait.Frame;
    }

    public void RemoveIfPlaced(MainCarPart part)
    {
        if (carPart == part) carPart = null;
    }
}
