/*
 * Gathers a car's axles into one list and passes start-up, switching and updates on to each; until
 * Init or GetAxles has filled that list, the other calls reach no axle.
 */
namespace Kestrum;

/// <summary>All axles of a car.</summary>
public sealed class Quorv_AxlesManager : Component
{
    readonly List<Quorv_Axle> axles = new(4);

    public Quorv_CarController? CarController { get; private set; }
    public List<Quorv_Axle> Axles => axles;

    public void Init(Quorv_CarController car, bool activate)
    {
        CarController = car;
        axles.Clear();
        car.Object.GetInTree(axles, includeInactive: true);
        Enabled = activate;
        // An axle moves below this object, which leaves the list as it is.
        for (int i = 0; i < axles.Count; i++) axles[i].Init(car, this, activate);
    }

    public void TurnOn(bool on)
    {
        Enabled = on;
        foreach (Quorv_Axle axle in axles) axle.TurnOn(on);
    }

    public void QuorvUpdate(Quorv_CarController car)
    {
        foreach (Quorv_Axle axle in axles) axle.QuorvUpdate(car);
    }

    public List<Quorv_Axle> GetAxles()
    {
        // Before Init there is no car, so the search starts at this object; while nothing is
        // found, each call searches again.
        if (axles.Count == 0) (CarController?.Object ?? Object).GetInTree(axles, includeInactive: true);
        return axles;
    }
}
