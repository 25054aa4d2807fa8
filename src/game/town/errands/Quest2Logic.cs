namespace Kestrum;

/// <summary>The boat stands at the lido and belongs to the pier.</summary>
public sealed class Quest2Logic : QuestLogic
{
    const int Tows = 1;
    const float BeforeTheDoor = 15, InBerth = 5; // metres

    public TowPlace place = null!;

    /// <summary>The trailer by its name: it is there on other days too. And where it stood when the job was given.</summary>
    public string trailer = "";
    public Transform start = null!;

    Quorv_TruckTrailer? Boat => world.trailers.Find(one => one.IsAlive() && one.NameId() == trailer);

    protected override void Begin()
    {
        MiscUtils.SafeAdd(world.towPlaces, place);
        place.Off();
        if (Cluster <= Tows && Boat is { attached: false } boat)
        {
            // Halfway is halfway, also on the next day; only the way out of the workshop stays free.
            if (Save?.leftAt is { } left && Vector3.Distance(left.position, world.assemblingScene?.carSpawnPoint.Position ?? default) > BeforeTheDoor) boat.rigid.Warp(left.position, Angles.ToRotation(left.angles));
            // Whoever has brought her before anybody asked has done it. Only when the job comes round does she stand at the lido again.
            else if (Save is { timesCompleted: > 0 }) boat.rigid.Warp(start.Position, start.Rotation);
            else if ((boat.Transform.Position - place.Transform.Position).XZDistance() < InBerth) CountAsTowed(boat);
        }
        world.ds.Saving += Remember;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        world?.ds.Saving -= Remember;
    }

    protected override void OnStep()
    {
        if (Cluster == Tows) place.On();
        else place.Off();
    }

    void CountAsTowed(Quorv_TruckTrailer boat)
    {
        world.happenings.Tell(What.TrailerAttached, boat.NameId());
        world.happenings.Tell(What.TrailerLeft, boat.NameId(), place.uid);
    }

    void Remember()
    {
        if (Save is { IsRunning: true } save && Boat is { } boat) save.leftAt = new SavedPlace { position = boat.Transform.Position, angles = Angles.Of(boat.Transform.Rotation) };
    }
}
