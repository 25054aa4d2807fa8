/*
 * Starts and stops the engine and shakes its parts while it runs. ToggleEngine goes by the
 * controller's state, but the shaking follows State.engineRunning: StopEngine ends it at once,
 * while a start shows only when UpdateView next calls ShakeEngine. A connected booster makes
 * ToggleEngine refuse a start until OnBoosterRemoved.
 */
namespace Kestrum;

/// <summary>The key, and what one sees of a running engine.</summary>
public sealed partial class CarView
{
    /// <summary>What <see cref="ToggleEngine"/> answers.</summary>
    public const int CODE_STARTED = 0, CODE_STOPPED = 1, CODE_BOOSTER_CONNECTED = 2, CODE_NO_BATTERY_CHARGE = 3;

    const float LeastCharge = 0.01f, ShakeDegrees = 0.75f, ShakeSeconds = 0.1f;

    Tween? _shakeTween, _fanTween;

    /// <summary>The fan behind the radiator.</summary>
    public SceneObject? coolingFan;

    /// <summary>Above it nobody gets out, in km/h.</summary>
    public float maxSpeedForButton = 10;

    public int ToggleEngine()
    {
        if (Quorv.Engine is { engineRunning: true } or { engineStarting: true })
        {
            StopEngine();
            return CODE_STOPPED;
        }
        return State.boosterConnected ? CODE_BOOSTER_CONNECTED : StartEngine();
    }

    public int StartEngine()
    {
        // A charge of exactly 0.01 is refused too; without carData the comparison is false and the
        // engine starts.
        if (carData?.batteryCharge <= LeastCharge) return CODE_NO_BATTERY_CHARGE;
        State.engineRunning = true;
        Quorv.Engine?.StartEngine();
        foreach (DoorCarPart door in allDoors) door.door?.ActivatePhysics();
        CloseHood();
        return CODE_STARTED;
    }

    public void StopEngine()
    {
        // Cleared before ShakeEngine is called, which reads it to know that the tweens must end.
        State.engineRunning = false;
        Quorv.KillEngine();
        ShakeEngine();
        foreach (DoorCarPart door in allDoors) door.door?.DeactivatePhysics();
    }

    public bool CheckIfEngineRequiredParts() => enginePartsRequired.TrueForAll(static part => part.Flags.IsInstalled);

    public void OnBoosterConnected()
    {
        if (State.engineRunning) StopEngine();
        State.boosterConnected = true;
    }

    public void OnBoosterRemoved() => State.boosterConnected = false;

    void ShakeEngine()
    {
        // A kept tween means the parts shake already, so repeated calls start no second one.
        if (State.engineRunning == (_shakeTween != null) || enginePartsParent == null) return;
        if (State.engineRunning)
        {
            _shakeTween = enginePartsParent.TurnLocallyTo(new Vector3(0, 0, ShakeDegrees), ShakeSeconds).With(Ease.InOutSine).LoopForever(LoopStyle.Yoyo);
            _fanTween = coolingFan?.Transform.TurnBy(new Vector3(0, 0, 1000), 1).With(Ease.Linear).LoopForever();
            return;
        }
        _shakeTween?.Kill();
        _fanTween?.Kill();
        (_shakeTween, _fanTween) = (null, null);
        // The swing may be stopped anywhere up to 0.75 degrees, so the parts are set straight
        // again.
        enginePartsParent.LocalRotation = Quaternion.Identity;
    }
}
