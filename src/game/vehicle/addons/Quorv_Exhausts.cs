namespace Kestrum;

/// <summary>All exhausts of a car, wherever its model has one.</summary>
public sealed class Quorv_Exhausts : Component
{
    /// <summary>What is put into each of them.</summary>
    public Template exhaust = null!;

    /// <summary>Sporty ones pop when the foot leaves the gas.</summary>
    public bool flameOnCutOff;

    [NotAuthored] public List<Quorv_Exhaust> exhausts { get; } = new(4);

    public void Init(Quorv_CarController car, bool active)
    {
        Enabled = active;
        if (exhausts.Count == 0) Collect(car);
        foreach (Quorv_Exhaust pipe in exhausts) pipe.Init(car, active);
    }

    public void TurnOn(bool on)
    {
        Enabled = on;
        foreach (Quorv_Exhaust pipe in exhausts) pipe.TurnOn(on);
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        foreach (Quorv_Exhaust pipe in exhausts) pipe.QuorvUpdate(car, flameOnCutOff, seconds);
    }

    void Collect(Quorv_CarController car)
    {
        List<Extras> notes = [];
        car.VisibleRoot.GetInTree(notes, includeInactive: true);
        foreach (Extras note in notes)
            if (note.Text("kind") == "exhaust" && exhaust.Spawn<Quorv_Exhaust>(note.Object) is { } pipe)
                exhausts.Add(pipe);
    }
}
