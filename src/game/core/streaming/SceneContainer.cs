namespace Kestrum;

/// <summary>What a scene brings into the world. It stands on a root; lists that nobody fills find their things by themselves.</summary>
public sealed partial class SceneContainer : Component
{
    public List<PlaceMarker> placeMarkers = new(4);
    public List<Entity> props = new(5);
    public List<LiquidCanister> canisters = new(5);
    public List<NpcController> npcs = new(8);
    public FuelFunnel? fuelFunnel;

    internal void Register(GameWorld world)
    {
        Add(placeMarkers, world.placeMarkers);
        AddGiven(props, world.props);
        Add(canisters, world.canisters);
        Add(npcs, world.npcs);
        if (fuelFunnel != null) world.fuelFunnel = fuelFunnel;
    }

    void Add<T>(List<T> own, List<T> all) where T : Component
    {
        if (own.Count == 0)
            foreach (SceneObject root in Object.Scene!.Roots)
                root.GetInTree(own, includeInactive: true);
        AddGiven(own, all);
    }

    static void AddGiven<T>(List<T> own, List<T> all) where T : Component
    {
        foreach (T thing in own)
            if (thing.IsAlive() && !all.Contains(thing))
                all.Add(thing);
    }
}
