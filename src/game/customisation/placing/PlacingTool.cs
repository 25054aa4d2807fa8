namespace Kestrum;

/// <summary>A button that does something to the thing as long as it is held.</summary>
[Needs<ProperButton>]
public sealed class PlacingTool : Component
{
    public EPlacingTools tool;

    /// <summary>A second: degrees, meters, or shares of its size.</summary>
    public Vector3 turns;
    public float pushes, grows;

    ProperButton? button;

    public bool IsHeld => (button ??= Object.Get<ProperButton>()!).IsDown;

    public void Work(PlacedThing thing, float seconds)
    {
        if (turns != default) thing.Turn(turns * seconds);
        if (pushes != 0) thing.Push(pushes * seconds);
        if (grows != 0) thing.Grow(grows * seconds);
    }
}
