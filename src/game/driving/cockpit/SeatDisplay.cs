namespace Kestrum;

/// <summary>
/// Through the driver's eyes the car's own dials tell how fast it goes: what would lie over them steps back. And the sun's
/// shadows become finer, for they fall close before him.
/// </summary>
public sealed class SeatDisplay : Component, IEveryFrame
{
    const float SecondsInSight = 4;
    const float Cabin = 5; // metres
    const float Stands = 2; // km/h
    const int FirstDrives = 5;

    /// <summary>Only for who sees the car from outside.</summary>
    public List<SceneObject> outside = [];

    /// <summary>They lie over road, hands and radio: they show for a moment whenever something was switched. On his first drives they are there whenever the car stands, later only when he does something then.</summary>
    public SceneObject switches = null!;

    /// <summary>Only for cars that have what they switch.</summary>
    public List<DriveSwitch> extras = [];

    DrivingSaves saves = null!;
    bool isInSeat, hasDrivenOff;
    int state;
    float inSight, usualRange;
    SunLight? sun;

    /// <summary>Whether the player looks out of the car that he drives.</summary>
    public static bool IsFromSeat => Quorv_SceneManager.Instance.activePlayerCamera is { } view && view.IsAlive() && view is { isRendering: true, Object.ActiveInTree: true }
        ? view.cameraMode == Quorv_Camera.CameraMode.FPS
        : GameWorld.Self?.player?.state.flags is { IsInCar: true, CarFPSMode: true };

    public void EveryFrame(float seconds)
    {
        bool now = IsFromSeat;
        int switched = Switched();
        bool isNew = saves.drives < FirstDrives;
        inSight = switched != state || isNew && now != isInSeat || !now && IsStanding && (isNew || Stage.Input.IsUsed) ? SecondsInSight : inSight - seconds;
        if (!hasDrivenOff && !IsStanding)
        {
            hasDrivenOff = true;
            saves.drives++;
        }
        (isInSeat, state) = (now, switched);
        if (now != sun is { Object.ActiveInTree: true }) SharpenShadows(now);
        foreach (SceneObject thing in outside) Show(thing, !now);
        foreach (DriveSwitch extra in extras) Show(extra.Object, extra.IsFitted);
        Show(switches, inSight > 0 || Stage.Input.Device == InputDevice.Touch);
    }

    protected override void OnEnabled() => (saves, hasDrivenOff) = (DrivingSaves.Of(GameWorld.Self.ds), false);
    protected override void OnDisabled() => SharpenShadows(false);

    void SharpenShadows(bool sharp)
    {
        if (sun.IsAlive()) sun.ShadowRange = usualRange;
        // The lowest quality shows no difference worth drawing them anew while the car moves.
        sun = sharp && Stage.Drawing.Quality.Tier > 1 ? Stage.Scenes.FindFirst<SunLight>() : null;
        if (sun == null) return;
        usualRange = sun.ShadowRange;
        sun.ShadowRange = MathF.Min(usualRange, Cabin);
    }

    static bool IsStanding => Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || MathF.Abs(car.speed) < Stands;

    static int Switched() => Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive()
        ? HashCode.Combine(car.LightsFlags.indicatorsLeft, car.LightsFlags.indicatorsRight, car.LightsFlags.indicatorsAll, car.LightsFlags.highBeamHeadlights, car.engineRunning)
        : 0;

    static void Show(SceneObject thing, bool shown)
    {
        if (thing.Active != shown) thing.Active = shown;
    }
}
