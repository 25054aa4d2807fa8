namespace Kestrum;

/// <summary>All exhausts of a car, wherever its model has one.</summary>
public sealed class Quorv_Exhausts : Component
{
    /// <summary>What is put into each of them.</summary>
    public Template exhaust = null!;

    /// <summary>Sporty ones pop when the foot leaves the gas.</summary>
    public bool flameOnCutOff;

    /// <summary>In the order in which the gas runs through them.</summary>
    static readonly string[] line = ["exhaust pipe", "suppressor"];

    Quorv_CarController? owner;
    Quorv_Exhaust? openEnd;

    [NotAuthored] public List<Quorv_Exhaust> exhausts { get; } = new(4);

    /// <summary>A piece of the exhaust is missing: it smokes below the car, and the whole street hears it.</summary>
    public bool IsOpen { get; private set; }

    public void Init(Quorv_CarController car, bool active)
    {
        owner = car;
        if (exhausts.Count == 0) Collect(car);
        foreach (Quorv_Exhaust pipe in exhausts) pipe.Init(car, active: false);
        TurnOn(active);
    }

    /// <summary>Before each drive, as the player may have been below the car.</summary>
    public void TurnOn(bool on)
    {
        Enabled = on;
        if (on) FindOpenEnd();
        foreach (Quorv_Exhaust pipe in exhausts) pipe.TurnOn(on && !IsOpen);
        openEnd?.TurnOn(on && IsOpen);
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        if (IsOpen) openEnd!.QuorvUpdate(car, flameOnCutOff, seconds);
        else
            foreach (Quorv_Exhaust pipe in exhausts) pipe.QuorvUpdate(car, flameOnCutOff, seconds);
    }

    /// <summary>Where the first missing piece would begin.</summary>
    void FindOpenEnd()
    {
        IsOpen = false;
        if (owner?.Parts is not { } parts) return;
        foreach (string place in line)
        {
            if (!parts.IsMissing(place, out Vector3 where)) continue;
            IsOpen = true;
            if (openEnd == null)
            {
                openEnd = exhaust.Spawn<Quorv_Exhaust>(owner.VisibleRoot)!;
                openEnd.Init(owner, active: false);
            }
            openEnd.Transform.SetPose(where, owner.VisibleRoot.Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI));
            return;
        }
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
