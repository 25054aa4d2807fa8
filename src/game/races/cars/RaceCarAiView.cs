namespace Kestrum;

/// <summary>A rival and his car.</summary>
public sealed class RaceCarAiView : BaseRaceCar
{
    const string Seat = "sit driver";
    const float Revs = 0.6f;

    /// <summary>Roofs are low.</summary>
    static readonly Vector3 DeepInSeat = new(0, -0.315f, 0.07f);

    public Color paint = Color.White;

    Quorv_AI? driver;

    public override string ID => Object.Name;
    public override string racerName { get => Object.Name; set => Object.Name = value; }
    public Quorv_AI Driver => driver ??= Object.GetOrAdd<Quorv_AI>();

    [NotAuthored] public RivalData? Rival { get; private set; }

    /// <summary>Seconds in which he wants to arrive where one only shifts; 0 for whoever just does what he can.</summary>
    [NotAuthored] public float Due { get; set; }

    /// <summary>He gets in.</summary>
    public void Take(RivalData rival)
    {
        (Rival, racerName, avatar) = (rival, RLM.Translate(rival.name), rival.avatar);
        if (rival.driver == null || Object.FindBelow(Seat) is not { } seat) return;
        SceneObject person = rival.driver.Spawn(Object);
        person.Transform.LocalPosition = Transform.PointToLocal(seat.Transform.Position) + DeepInSeat;
    }

    /// <summary>While he waits for the lights his foot is on the gas, as the player's is.</summary>
    public void Rev()
    {
        quorv.Inputs!.OverrideInputs(new Quorv_Inputs { throttleInput = Revs, handbrakeInput = 1 });
        quorv.SetCanControl(true);
    }

    public void AIOn()
    {
        Driver.Enabled = true;
        quorv.SetCanControl(true);
    }

    public void AIOff()
    {
        Driver.Enabled = false;
        quorv.SetCanControl(false);
    }

    public override void OffOnFinish()
    {
        if (dragRaceCarController is { } lane) lane.SetActive(false);
        else Driver.ParkAside();
    }

    protected override void OnCreated()
    {
        List<MeshView> views = [];
        Object.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
            foreach (string slot in (ReadOnlySpan<string>)[MeshPainter.Outside, MeshPainter.Inside])
                if (view.Mesh?.Slots.Any(known => known.Name == slot) == true)
                    view.Change(slot).Color = MeshPainter.ColorOf(slot, paint);
    }
}
