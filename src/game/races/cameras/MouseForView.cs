namespace Kestrum;

/// <summary>Where nobody walks about, the mouse turns the view round his car as long as he steers that; a screen that stops him has it back.</summary>
[Needs<Quorv_Camera>]
public sealed class MouseForView : Component, IEveryFrame
{
    [Handed] readonly IWithAttention world = null!;

    Quorv_Camera View => field ??= Object.Get<Quorv_Camera>()!;

    public void EveryFrame(float seconds) => Take(!Stage.Input.HasTouchScreen && Stage.Clock.TimeScale > 0 && View.cameraTarget.playerVehicle is { IsDestroyed: false, canControl: true });

    protected override void OnDisabled() => Take(false);

    void Take(bool isWanted)
    {
        if (!world.attention.IsAlive()) Stage.Input.CapturesPointer = isWanted;
    }
}
