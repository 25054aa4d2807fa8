namespace Kestrum;

/// <summary>The harbor bell hides in one of several places.</summary>
public sealed class Quest1Logic : DeliveryLogic
{
    const int GivesIt = 2, Stride = 3;

    /// <summary>Where it may lie, and what one is told of that.</summary>
    public List<Transform> points = [], places = [];

    protected override void Begin()
    {
        base.Begin();
        // The same one for as long as the job lasts, and another one the next time.
        int round = Save?.timesCompleted ?? 0;
        if (InYard.Count > 0) props[0].prop.PlaceNow(points[round * Stride % points.Count], parent: false);
    }

    /// <summary>Before he has asked, it could be any bell.</summary>
    protected override void OnStep()
    {
        props[0].Object.Active = Cluster <= GivesIt && Save?.inOtherCars.Count is not > 0;
        world.questSystem?.NameHideouts(props[0].nameId, Cluster == GivesIt - 1 && Save is { } save ? new Hideouts(props[0].Transform, places, save.dealtWith) : null);
        if (Cluster != GivesIt) npc?.acceptedItems.Remove(props[0].nameId);
        else if (npc is { } waits) MiscUtils.SafeAdd(waits.acceptedItems, props[0].nameId);
    }
}
