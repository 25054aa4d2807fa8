namespace Kestrum;

/// <summary>One place of a car, and what it depends on.</summary>
[Authored]
public sealed class CarDetailStateConfig
{
    [Authored("id"), KeyField] string id = "";
    [Authored("place")] string place = "";
    [Authored("bolts")] uint bolts;
    [Authored("parents")] string[] parents = [];

    public CarDetailStateConfig() { }

    public CarDetailStateConfig(string id, uint bolts = 0, params string[] parents) => (this.id, this.bolts, this.parents) = (id, bolts, parents);

    public CarDetailStateConfig(CarDetailStateConfig other) =>
        (id, place, bolts, parents, isOptional) = (other.id, other.place, other.bolts, other.parents, other.isOptional);

    /// <summary>Another part for a place: it is held and hangs there like the one that the car came with.</summary>
    public CarDetailStateConfig(string uid, CarDetailStateConfig other) : this(other) => (id, place, childIds) = (uid, other.placeId, other.childIds);

    /// <summary>The uid of the part. The parts a car comes with are called like their place.</summary>
    public string ID => id;
    public string placeId => place == "" ? id : place;

    /// <summary>The car is complete without it.</summary>
    [Authored("optional")] public bool isOptional;

    /// <summary>How many bolts hold it.</summary>
    public uint AmountOfInteractionForAssemble => bolts;

    /// <summary>What must be in its place and bolted down before this can follow.</summary>
    public string[] ParentsIDs => parents;

    /// <summary>What hangs on this place and must come off first: the other end of the parents.</summary>
    [NotAuthored] public List<string> childIds { get; } = [];

    public static void FindChildren(IReadOnlyCollection<CarDetailStateConfig> nodes)
    {
        foreach (CarDetailStateConfig node in nodes)
            node.childIds.AddRange(nodes.Where(other => other.ParentsIDs.Contains(node.placeId)).Select(other => other.placeId).Distinct());
    }
}
