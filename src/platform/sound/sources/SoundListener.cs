namespace Kestrum.Platform;

/// <summary>Where everything is heard from. Without one it is the camera.</summary>
public sealed class SoundListener : Component
{
    protected override void OnEnabled() => Stage.Mixer.Listeners.Add(this);
    protected override void OnDisabled() => Stage.Mixer.Listeners.Remove(this);
}
