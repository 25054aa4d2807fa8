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
    const float SuffersAtFirst = 0.4f;

    [Handed] readonly GameWorld world = null!;

    /// <summary>Only for who sees the car from outside.</summary>
    public List<SceneObject> outside = [];

    /// <summary>Lies over the rear mirror while he looks out of the car, so that no sign hangs before it.</summary>
    [Authored] SceneObject mirror = null!;

    /// <summary>
    /// They lie over road, hands and radio. While he drives only the one shows that he has just switched. On his first
    /// drives the usual ones are there whenever the car stands; all of them are when he asks for them then.
    /// </summary>
    public List<DriveSwitch> switches = [];

    /// <summary>In a race there is enough else to read: no switch shows before he has used it.</summary>
    [Authored] bool offersNone;

    /// <summary>Fingers have no keys: behind it are those that are not usual.</summary>
    [Authored] MyButton more = null!;

    /// <summary>The key that does the same.</summary>
    [Authored] SceneObject moreKey = null!;

    /// <summary>The way back from all of them.</summary>
    [Authored] SceneObject fewer = null!;

    /// <summary>Says it in full, beside what else he can do. Fingers find the switch among the others.</summary>
    [Authored] SceneObject stopEngine = null!;

    readonly CabinShade shade = new();
    DrivingSaves saves = null!;
    bool isInSeat, hasDrivenOff, wantsMore;
    float inSight, usualRange;
    SunLight? sun;

    /// <summary>He has stopped and wants to see all that he can do from his seat.</summary>
    public bool ShowsAll => wantsMore;

    /// <summary>Whether the player looks out of the car that he drives.</summary>
    public static bool IsFromSeat(GameWorld world) => Quorv_SceneManager.Instance.activePlayerCamera is { } view && view.IsAlive() && view is { isRendering: true, Object.ActiveInTree: true }
        ? view.cameraMode == Quorv_Camera.CameraMode.FPS
        : world.player?.state.flags is { IsInCar: true, CarFPSMode: true };

    public void EveryFrame(float seconds)
    {
        bool now = IsFromSeat(world);
        bool isNew = saves.drives < FirstDrives;
        inSight = isNew && now != isInSeat || !now && IsStanding && (isNew || Stage.Input.IsUsed) ? SecondsInSight : inSight - seconds;
        if (!hasDrivenOff && !IsStanding)
        {
            hasDrivenOff = true;
            saves.drives++;
            // Nobody who learns to drive comes home without hood and bumper, and with wheels that pull.
            if (world.mainCarView is { } own) own.Suffers = isNew ? SuffersAtFirst : 1;
        }
        if (!IsStanding) wantsMore &= Stage.Input.Device == InputDevice.Touch;
        else if (Quorv_InputManager.Instance.WantsAllSwitches) AskForMore();
        isInSeat = now;
        if (now != sun is { Object.ActiveInTree: true }) SharpenShadows(now);
        shade.Fill(now && Stage.Drawing.Quality.Tier == 1 ? world.mainCarView : null);
        foreach (SceneObject thing in outside) Show(thing, !now && !WorldState.IsDialogue);
        Show(mirror, now);
        ShowSwitches(isNew);
    }

    protected override void OnEnabled()
    {
        (saves, hasDrivenOff, wantsMore) = (DrivingSaves.Of(world.ds), false, false);
        more.OverrideMainCallback(AskForMore);
    }

    public void AskForMore() => wantsMore = !wantsMore;

    public void StopEngine() => Quorv_InputManager.Instance.StopEngine();

    protected override void OnDisabled()
    {
        SharpenShadows(false);
        shade.Fill(null);
    }

    void ShowSwitches(bool isNew)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        bool hasFingers = Stage.Input.Device == InputDevice.Touch, mustStop = false, learns = FirstDrive.TeachesKeys(world);
        foreach (DriveSwitch one in switches)
        {
            one.Follow(car);
            bool isOffered = wantsMore || one.IsUsual && (hasFingers || inSight > 0 && isNew && !offersNone && !learns);
            // In the seat the key itself says how it is turned, and one way is enough. Fingers stop the engine only here.
            bool isSaid = isInSeat && one.what == DriveSwitch.Switch.Engine && !(hasFingers && car.engineRunning);
            bool isSaidInFull = one.IsNeeded && !hasFingers && !wantsMore;
            mustStop |= isSaidInFull;
            bool isShown = !WorldState.IsDialogue && !isSaidInFull && one.IsFitted && (isOffered && !isSaid || one.IsInUse && !(isSaid && !car.engineRunning));
            Show(one.Object, isShown);
        }
        Show(fewer, wantsMore && !hasFingers && !WorldState.IsDialogue);
        Show(more.Object, hasFingers && !WorldState.IsDialogue);
        Show(stopEngine, mustStop && !WorldState.IsDialogue);
        Show(moreKey, !WorldState.IsDialogue && !mustStop && !hasFingers && !offersNone && !learns && !wantsMore && IsStanding && car.engineRunning && world.player is { state.flags.IsInCar: true });
    }

    void SharpenShadows(bool sharp)
    {
        if (sun.IsAlive()) sun.ShadowRange = usualRange;
        // The lowest quality shows no difference worth drawing them anew while the car moves: there the cabin lies in the shade.
        sun = sharp && Stage.Drawing.Quality.Tier > 1 ? Stage.Scenes.FindFirst<SunLight>() : null;
        if (sun == null) return;
        usualRange = sun.ShadowRange;
        sun.ShadowRange = MathF.Min(usualRange, Cabin);
    }

    static bool IsStanding => Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || MathF.Abs(car.speed) < Stands;

    static void Show(SceneObject thing, bool shown)
    {
        if (thing.Active != shown) thing.Active = shown;
    }
}
