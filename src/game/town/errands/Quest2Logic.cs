namespace Kestrum;

/// <summary>The boat stands at the lido and belongs to the pier.</summary>
public sealed class Quest2Logic : QuestLogic
{
    const int Tows = 1;

    public TowPlace place = null!;

    /// <summary>The trailer by its name: it is there on other days too. And where it stood when the job was given.</summary>
    public string trailer = "";
    public Transform start = null!;

    protected override void Begin()
    {
        MiscUtils.SafeAdd(world.towPlaces, place);
        place.Off();
        if (Cluster <= Tows && world.trailers.Find(one => one.IsAlive() && one.NameId() == trailer) is { attached: false } boat) boat.rigid.Warp(start.Position, start.Rotation);
    }

    protected override void OnStep()
    {
        if (Cluster == Tows) place.On();
        else place.Off();
    }
}
