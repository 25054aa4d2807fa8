/*
 * Ties a toggle to one driving aid of the car being driven. While enabled, it shows the car's
 * value, at the start and again when the driving behavior changes, and Set writes the player's
 * choice back. The car is looked up at each call and not kept.
 */
namespace Kestrum;

/// <summary>Lets the driver do himself what his car helps him with.</summary>
[Needs<Toggle>]
public sealed class CarSettingToggle : Component
{
    public enum Help { Gears, Abs, Esp, Tcs, Steering, CounterSteering, Drift }

    [MainField] public Help help;

    protected override void OnEnabled()
    {
        Show();
        Object.Get<Toggle>()!.Changed.Add(Set);
        Quorv_SceneManager.OnBehaviorChanged += Show;
    }

    protected override void OnDisabled()
    {
        Object.Get<Toggle>()!.Changed.Remove(Set);
        // The event is static: left subscribed, it would keep this component alive and go on
        // calling it.
        Quorv_SceneManager.OnBehaviorChanged -= Show;
    }

    void Show()
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive()) Object.Get<Toggle>()!.SetQuietly(IsOn(car));
    }

    /// <summary>
    /// A car without the part in question counts as off. Drift is read from the first wheel alone,
    /// and no wheels mean off.
    /// </summary>
    bool IsOn(Quorv_CarController car) => help switch
    {
        Help.Gears => car.Gearbox is { automaticTransmission: true },
        Help.Abs => car.Stability is { ABS: true },
        Help.Esp => car.Stability is { ESP: true },
        Help.Tcs => car.Stability is { TCS: true },
        Help.Steering => car.Stability is { steeringHelper: true },
        Help.CounterSteering => car.Inputs is { counterSteering: true },
        _ => car.AllWheelColliders is [{ driftMode: true }, ..],
    };

    void Set(bool on)
    {
        // All three parts must be there, whichever help is meant; otherwise nothing is written.
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { Gearbox: { } gears, Stability: { } aids, Inputs: { } hands } car || !car.IsAlive()) return;
        switch (help)
        {
            case Help.Gears: gears.automaticTransmission = on; break;
            case Help.Abs: aids.ABS = on; break;
            case Help.Esp: aids.ESP = on; break;
            case Help.Tcs: aids.TCS = on; break;
            case Help.Steering: aids.steeringHelper = on; break;
            case Help.CounterSteering: hands.counterSteering = on; break;
            // Goes through the CarView where the car has one. The case below has no guard and
            // takes the rest, so it must stay second.
            case Help.Drift when car.Object.Get<CarView>() is { } view: view.SetDriftMode(on); break;
            case Help.Drift: car.SetDriftMode(on); break;
        }
    }
}
