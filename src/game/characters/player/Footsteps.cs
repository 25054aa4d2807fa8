namespace Kestrum;

/// <summary>Lets a walker be heard: as often as it steps, and as the ground sounds.</summary>
[Needs<Walker>]
public sealed class Footsteps : Component, IEveryFrame
{
    // A jump onto a kerb is no fall.
    const float ShortestFall = 0.3f;

    const float ShortestStride = 0.42f, LongerWithPace = 0.23f;

    // Whoever is put somewhere else has not walked there.
    const float LongestStride = 1;

    public FootstepSounds Sounds = null!;

    Walker walker = null!;
    Vector3 last;
    float strides, inTheAir;

    /// <summary>In metres, by metres a second: whoever runs does not take more steps than one who walks, but longer ones.</summary>
    public static float StrideAt(float pace) => ShortestStride + LongerWithPace * pace;

    protected override void OnStarted() => (walker, last) = (Object.Get<Walker>()!, Transform.Position);

    public void EveryFrame(float seconds)
    {
        Vector3 moved = Transform.Position - last;
        last = Transform.Position;
        if (!walker.IsRunning) return; // a car carries it
        if (!walker.IsGrounded)
        {
            inTheAir += seconds;
            return;
        }
        float step = new Vector2(moved.X, moved.Z).Length();
        if (step < LongestStride && seconds > 0) strides += step / StrideAt(step / seconds);
        // Standing still begins a new stride, so that the first step is heard soon.
        if (step < 0.0005f) strides = MathF.Min(strides, 0.6f);
        if (strides < 1 && inTheAir < ShortestFall)
        {
            inTheAir = 0;
            return;
        }
        SoundManager.Inst?.PlayAt(Sounds.Of(walker.Ground?.Surface), Transform.Position, inTheAir < ShortestFall ? 1 : 1.6f);
        (strides, inTheAir) = (0, 0);
    }
}
