namespace Kestrum;

/// <summary>The key, and what one sees of a running engine.</summary>
public sealed class CarEngine(CarView car)
{
    /// <summary>What <see cref="ToggleEngine"/> answers.</summary>
    public const int CODE_STARTED = 0, CODE_STOPPED = 1, CODE_BOOSTER_CONNECTED = 2, CODE_NO_BATTERY_CHARGE = 3;

    internal const float LeastCharge = 0.01f;
    const float ShakeDegrees = 0.75f, ShakeSeconds = 0.1f;

    /// <summary>Where the key is.</summary>
    public SceneObject? ignition;

    /// <summary>By whoever sits in the car; not every turn starts it.</summary>
    public Action? KeyTurned;
    public CarBattery? battery;

    /// <summary>Where the hoist stands to reach the engine.</summary>
    public Transform? engineHoistPoint;

    /// <summary>The parts of the engine, what carries them, and where that sits in the car.</summary>
    public List<MainCarPart> engineParts = [], enginePartsRequired = [];
    public Transform? enginePartsParent, enginePlaceHolder;

    Tween? _shakeTween, _fanTween;

    /// <summary>The fan behind the radiator.</summary>
    public SceneObject? coolingFan;

    public int ToggleEngine()
    {
        if (car.Quorv.Engine is { engineRunning: true } or { engineStarting: true })
        {
            StopEngine();
            return CODE_STOPPED;
        }
        return car.State.boosterConnected ? CODE_BOOSTER_CONNECTED : StartEngine();
    }

    /// <param name="shutsHood">Nobody drives off yet who only wants to hear it.</param>
    public int StartEngine(bool shutsHood = true)
    {
        if (car.carData?.batteryCharge <= LeastCharge) return CODE_NO_BATTERY_CHARGE;
        car.State.engineRunning = true;
        car.Quorv.Engine?.StartEngine();
        car.Doors.HangLoose(true);
        if (shutsHood) car.Doors.CloseHood();
        return CODE_STARTED;
    }

    public void StopEngine()
    {
        car.State.engineRunning = false;
        car.Quorv.KillEngine();
        ShakeEngine();
        car.Doors.HangLoose(false);
    }

    public bool CheckIfEngineRequiredParts() => enginePartsRequired.TrueForAll(static part => part.Flags.IsInstalled);

    public void OnBoosterConnected()
    {
        if (car.State.engineRunning) StopEngine();
        car.State.boosterConnected = true;
    }

    public void OnBoosterRemoved() => car.State.boosterConnected = false;

    internal void ShakeEngine()
    {
        if (car.State.engineRunning == (_shakeTween != null) || enginePartsParent == null) return;
        if (car.State.engineRunning)
        {
            _shakeTween = enginePartsParent.TurnLocallyTo(new Vector3(0, 0, ShakeDegrees), ShakeSeconds).With(Ease.InOutSine).LoopForever(LoopStyle.Yoyo);
            _fanTween = coolingFan?.Transform.TurnBy(new Vector3(0, 0, 1000), 1).With(Ease.Linear).LoopForever();
            return;
        }
        _shakeTween?.Kill();
        _fanTween?.Kill();
        (_shakeTween, _fanTween) = (null, null);
        enginePartsParent.LocalRotation = Quaternion.Identity;
    }
}
