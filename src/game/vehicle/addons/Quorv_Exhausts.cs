namespace Kestrum;

/// <summary>All exhausts of a car, wherever its model has one.</summary>
public sealed class Quorv_Exhausts : Component
{
    public Template smoke = null!, flame = null!, flare = null!;

    /// <summary>Sporty ones pop when the foot leaves the gas.</summary>
    public bool flameOnCutOff;

    [NotAuthored] public List<Quorv_Exhaust> exhausts { get; } = new(4);

    public void Init(Quorv_CarController car, bool active)
    {
        if (exhausts.Count == 0) Collect(car);
        TurnOn(active);
    }

    public void TurnOn(bool on)
    {
        Enabled = on;
        foreach (Quorv_Exhaust exhaust in exhausts) exhaust.TurnOn(on);
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        foreach (Quorv_Exhaust exhaust in exhausts) exhaust.QuorvUpdate(car, flameOnCutOff, seconds);
    }

    void Collect(Quorv_CarController car)
    {
        List<Extras> notes = [];
        car.VisibleRoot.GetInTree(notes, includeInactive: true);
        foreach (Extras note in notes)
        {
            if (note.Text("kind") != "exhaust") continue;
            // The model's mark looks out of the pipe with its upper side, as effects do.
            exhausts.Add(new Quorv_Exhaust(smoke.Spawn<Particles>(note.Object)!, flame.Spawn<Particles>(note.Object)!, flare.Spawn<LensFlare>(note.Object)!));
        }
    }
}
