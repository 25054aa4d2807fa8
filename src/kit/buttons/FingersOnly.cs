namespace Kestrum;

/// <summary>A button for what a key does everywhere else.</summary>
public sealed class FingersOnly : Component
{
    protected override void OnEnabled() => Object.Active = Stage.Input.HasTouchScreen;
}
