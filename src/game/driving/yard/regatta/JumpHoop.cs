/*
 * Remembers that a collider of a player came in, and plays the particles and the sound when the
 * first such collider leaves.
 */
namespace Kestrum;

/// <summary>Cheers for whoever comes out again on the other side.</summary>
public sealed class JumpHoop : Component, ITriggerEnter, ITriggerExit
{
    bool _isCarInside;

    public List<Particles> particles = [];
    public SoundID? sound;

    public void TriggerEnter(Collider other) => _isCarInside |= other.Object.GetUpwards<IMiniGamePlayer>(includeInactive: true) != null;

    public void TriggerExit(Collider other)
    {
        if (!_isCarInside || other.Object.GetUpwards<IMiniGamePlayer>(includeInactive: true) == null) return;
        // Forgotten at once, so the car's other colliders, leaving after the first, set off
        // nothing more.
        _isCarInside = false;
        foreach (Particles cheer in particles) cheer.Play();
        if (sound != null) SoundManager.Inst?.PlayAt(sound, Transform.Position);
    }
}
