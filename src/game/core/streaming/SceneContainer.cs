namespace Kestrum;

/// <summary>What a scene brings into the world. It stands on a root; lists that nobody fills find their things by themselves.</summary>
public sealed partial class SceneContainer : Component
{
    public List<PlaceMarker> placeMarkers = new(4);
    public List<Entity> props = new(5);

    internal void Register(GameWorld world)
    {
        Add(placeMarkers, world.placeMarkers);
        AddGiven(props, world.props);
        var others = new List<IJoinsWorld>();
        FindAll(others);
        foreach (IJoinsWorld thing in others) thing.Join(world);
    }

    void Add<T>(List<T> own, List<T> all) where T : Component
    {
        if (own.Count == 0) FindAll(own);
        AddGiven(own, all);
    }

    void FindAll<T>(List<T> found) where T : class
    {
        foreach (SceneObject root in Object.Scene!.Roots) root.GetInTree(found, includeInactive: true);
    }

    static void AddGiven<T>(List<T> own, List<T> all) where T : Component
    {
        foreach (T thing in own)
            if (thing.IsAlive() && !all.Contains(thing))
                all.Add(thing);
    }
}
