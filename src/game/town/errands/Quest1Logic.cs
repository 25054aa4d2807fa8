namespace Kestrum;

/// <summary>The harbor bell hides in one of several places.</summary>
public sealed class Quest1Logic : DeliveryLogic
{
    const int GivesIt = 2;

    public List<Transform> points = [];

    protected override void Begin()
    {
        base.Begin();
        if (points.Random() is { } place) props[0].prop.PlaceNow(place, parent: false);
    }

    /// <summary>Before he has asked, it could be any bell.</summary>
    protected override void OnStep()
    {
        props[0].Object.Active = Cluster <= GivesIt;
        if (Cluster != GivesIt) npc?.acceptedItems.Remove(props[0].nameId);
        else if (npc is { } waits) MiscUtils.SafeAdd(waits.acceptedItems, props[0].nameId);
    }
}
