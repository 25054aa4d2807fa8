namespace Kestrum;

/// <summary>A button that asks a sponsor for something. While none has time it looks like it; whoever presses it all the same is told.</summary>
[Needs<Button>]
public sealed class AsksSponsor : Component, IEveryFrame
{
    public void EveryFrame(float seconds)
    {
        Button button = Object.Get<Button>()!;
        if (button.LooksDisabled == Sponsors.HaveTime) button.LooksDisabled = !Sponsors.HaveTime;
    }
}
