namespace Kestrum;

/// <summary>For what only helps the author, such as a stand-in for the player: it is gone when the scene starts.</summary>
public sealed class OnStartHider : Component
{
    protected override void OnStarted() => Object.Active = false;
}
