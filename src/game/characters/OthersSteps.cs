/*
 * Adds up the level distance that its object moves from frame to frame and, after each stride,
 * plays the footstep of the surface below if the listener is near.
 */
namespace Kestrum;

/// <summary>Lets whoever walks past near the player be heard.</summary>
public sealed class OthersSteps : Component, IEveryFrame
{
    const float HeardWithin = 12, Stride = 0.74f, Volume = 0.7f;

    // Whoever is put somewhere else, or rides, has not walked there.
    const float Fastest = 4.5f;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    [MainField] public FootstepSounds sounds = null!;

    Vector3 last;
    float way;

    protected override void OnStarted() => last = Transform.Position;

    public void EveryFrame(float seconds)
    {
        Vector3 place = Transform.Position, moved = place - last;
        last = place;
        float step = new Vector2(moved.X, moved.Z).Length();
        // At 60 frames a second the limit is 0.075 m; last has already moved on, so one jump does
        // not spoil the next frame.
        if (step > Fastest * seconds) return;
        way += step;
        if (way < Stride) return;
        way = 0;
        if (Stage.Mixer.Place is not { } ears || Vector3.Distance(ears, place) > HeardWithin) return;
        // Starts 0.3 m above the place, so it finds ground down to 0.5 m below.
        bool stands = Stage.Physics.Ray(place + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.8f, ground, out Hit hit);
        if (stands) SoundManager.Inst?.PlayAt(sounds.Of(hit.Collider.Surface), place, Volume);
    }
}
