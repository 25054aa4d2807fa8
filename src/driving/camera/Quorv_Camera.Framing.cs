namespace Kestrum;

/// <summary>How large the car is in the picture from behind.</summary>
public sealed partial class Quorv_Camera
{
    const float ShakesPerSecond = 6;
    const float Closest = 0.7f, Furthest = 2.2f, ZoomStep = 0.09f, LargeStep = 0.5f; // of the usual distance; for a turn of the wheel, and for the key
    const float ZoomsIn = 0.25f, PinchSteps = 18; // seconds; turns of the wheel for a pinch over the whole picture
    const float OverTheFirst = 1.05f; // what is towed would hide its car
    const float OverItsRoof = 0.88f; // or that would hide whoever drives ahead

    public float TPSDistance = 6.5f, TPSHeight = 1.5f;

    /// <summary>As far away as the car is large.</summary>
    public bool TPSAutoFocus = true;

    /// <summary>Of the player's choice, whatever car he drives: 1 is as far as it is large.</summary>
    float zoom = 1, shownZoom = 1, zoomVelocity;

    [NotAuthored] public float zoomScroll;
    public float minimumScroll, maximumScroll = 5;

    Routine? focusing;

    /// <summary>Told with how far away the player wants it, for the next time.</summary>
    public event Action<float>? OnZoomed;

    /// <summary>1 is as far as the car is large.</summary>
    public float ChosenZoom => zoom;

    /// <summary>Above 0 comes closer.</summary>
    public void Zoom(float delta)
    {
        if (delta != 0) Choose(zoom - ZoomStep * delta);
    }

    /// <summary>A step closer; from the closest place back to the furthest.</summary>
    public void ZoomOn() => Choose(zoom > Closest + 0.01f ? zoom - LargeStep : Furthest);

    /// <summary>As far away as he wanted it before.</summary>
    public void TakeUpZoom(float chosen) => zoom = shownZoom = Math.Clamp(chosen, Closest, Furthest);

    void Choose(float far)
    {
        zoom = Math.Clamp(far, Closest, Furthest);
        OnZoomed?.Invoke(zoom);
    }

    void ReadZoom(float seconds)
    {
        if (!Stage.Input.IsForScreens)
        {
            if (Stage.Input.Wheel.Y != 0) Zoom(Stage.Input.Wheel.Y);
            Zoom(Pinch() * PinchSteps);
        }
        shownZoom = Smooth.Damp(shownZoom, zoom, ref zoomVelocity, ZoomsIn, seconds);
    }

    /// <summary>By how much of the picture's height two fingers that hold nothing have moved apart.</summary>
    float Pinch()
    {
        if (Stage.Input.Touches is not [var one, var other] || Stage.Interface.Pointers.Find(one.Position) != null || Stage.Interface.Pointers.Find(other.Position) != null) return 0;
        float before = Vector2.Distance(one.Position - one.Delta, other.Position - other.Delta);
        return (Vector2.Distance(one.Position, other.Position) - before) / Stage.Drawing.ScreenSize.Y;
    }

    /// <summary>What the car tows, or is about to.</summary>
    Quorv_TruckTrailer? Trailer =>
        Car?.OtherAddonsManager?.TrailerAttacher is { attachedTrailer: { } trailer } hitch && (hitch.IsTrailerNearby || trailer.carController == Car) ? trailer : null;

    /// <summary>Makes room in the picture for all of these; without any, for the car and its trailer.</summary>
    public void AutoFocus(params SceneObject[] things)
    {
        if (Car == null || !Object.ActiveInTree) return;
        focusing?.Stop();
        if (things.Length == 0) things = Trailer is { } trailer ? [Car.VisibleRoot, trailer.Object] : [Car.VisibleRoot];
        focusing = StartRoutine(Focus(things.Sum(CarBounds.MaxBoundsExtent), things.Length > 1 ? OverTheFirst : OverItsRoof));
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
