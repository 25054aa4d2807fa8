namespace Kestrum;

/// <summary>How large the car is in the picture from behind.</summary>
public sealed partial class Quorv_Camera
{
    const float ShakesPerSecond = 6;
    const float Closest = 7, ZoomStep = 4; // metres; as a turn of the wheel
    const float OverTheFirst = 1.05f; // what is towed would hide its car

    public float TPSDistance = 6.5f, TPSHeight = 1.5f;

    /// <summary>As far away as the car is large.</summary>
    public bool TPSAutoFocus = true;

    public float pinchZoomSpeedDistance = 0.5f, pinchZoomSpeedHeight = 0.01f, pinchZoomSpeedMaxScroll = 0.25f;
    [NotAuthored] public float zoomScroll;
    public float minimumScroll, maximumScroll = 5;

    Routine? focusing;

    /// <summary>Above 0 comes closer.</summary>
    public void Zoom(float delta)
    {
        TPSDistance = Math.Clamp(TPSDistance - pinchZoomSpeedDistance * delta, Closest, 13);
        TPSHeight = Math.Clamp(TPSHeight - pinchZoomSpeedHeight * delta, 2.5f, 7.5f);
        maximumScroll = Math.Clamp(maximumScroll + pinchZoomSpeedMaxScroll * delta, 5, 20);
    }

    /// <summary>A step closer; from the closest place back to the furthest.</summary>
    public void ZoomOn() => Zoom(TPSDistance > Closest + 0.1f ? ZoomStep : -ZoomStep * 3);

    /// <summary>What the car tows, or is about to.</summary>
    Quorv_TruckTrailer? Trailer =>
        Car?.OtherAddonsManager?.TrailerAttacher is { attachedTrailer: { } trailer } hitch && (hitch.IsTrailerNearby || trailer.carController == Car) ? trailer : null;

    /// <summary>Makes room in the picture for all of these; without any, for the car and its trailer.</summary>
    public void AutoFocus(params SceneObject[] things)
    {
        if (Car == null || !Object.ActiveInTree) return;
        focusing?.Stop();
        if (things.Length == 0) things = Trailer is { } trailer ? [Car.VisibleRoot, trailer.Object] : [Car.VisibleRoot];
        focusing = StartRoutine(Focus(things.Sum(CarBounds.MaxBoundsExtent), things.Length > 1 ? OverTheFirst : 0.65f));
    }

    /// <summary>The picture pulses between where it is and these, until it comes to rest again.</summary>
    public void StartExplosionShake(float targetTPSDistance, float targetTPSHeight, float duration) =>
        StartRoutine(ExplosionShake(new Vector2(targetTPSDistance, targetTPSHeight), duration));

    IEnumerator<Wait> Focus(float size, float rise)
    {
        (float distance, float height) = (2.8f * size, rise * size);
        // Nobody wants to look out of a trailer, not even for a moment.
        if (Trailer != null) (TPSDistance, TPSHeight) = (MathF.Max(TPSDistance, distance * 0.8f), MathF.Max(TPSHeight, height * 0.8f));
        for (float left = 3; left > 0; left -= Stage.Clock.FrameSeconds)
        {
            TPSDistance = Smooth.Ease(TPSDistance, distance, 2, Stage.Clock.FrameSeconds);
            TPSHeight = Smooth.Ease(TPSHeight, height, 2, Stage.Clock.FrameSeconds);
            yield return Wait.Frame;
        }
        (TPSDistance, TPSHeight) = (distance, height);
    }

    IEnumerator<Wait> ExplosionShake(Vector2 target, float duration)
    {
        var rest = new Vector2(TPSDistance, TPSHeight);
        for (float passed = 0; passed < duration; passed += Stage.Clock.FrameSeconds)
        {
            Stand(Vector2.Lerp(target, rest, (MathF.Sin(passed * ShakesPerSecond * MathF.Tau) + 1) / 2));
            yield return Wait.Frame;
        }
        var last = new Vector2(TPSDistance, TPSHeight);
        for (float passed = 0; passed < 1; passed += Stage.Clock.FrameSeconds)
        {
            Stand(Vector2.Lerp(last, rest, passed));
            yield return Wait.Frame;
        }
        Stand(rest);

        void Stand(Vector2 place) => (TPSDistance, TPSHeight) = (place.X, place.Y);
    }
}
