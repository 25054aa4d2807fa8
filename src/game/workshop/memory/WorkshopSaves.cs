namespace Kestrum;

/// <summary>How the player left his workshop. Places count from where the car stands, so the room itself may move.</summary>
[SavedAs("Kestrum.WorkshopSaves")]
public sealed class WorkshopSaves
{
    public readonly Dictionary<ECarID, CarSurroundings> cars = [];

    /// <summary>Tools and other things that lie about, by their uid.</summary>
    public readonly Dictionary<string, SavedPlace> things = [];

    /// <summary>In seconds, until Benno has drunk up and helps again, and when that was: he drinks on while nobody looks.</summary>
    public float teaLeft;
    public DateTimeData teaSeen = new();

    /// <summary>What the newcomer was told about his first car, in that order: nobody says it twice.</summary>
    public readonly List<string> heard = [];

    /// <summary>The kinds of steps that he has been led through once.</summary>
    public readonly List<string> ledThrough = [];
}

public sealed class CarSurroundings
{
    /// <summary>By the place on the car where each part belongs.</summary>
    public readonly Dictionary<string, SavedPlace> looseParts = [];
    public readonly List<string> openDoors = [];

    /// <summary>On the car or off it.</summary>
    public readonly List<string> balancedWheels = [];

    /// <summary>What has bent its sheet metal.</summary>
    public readonly List<SavedHit> hits = [];

    /// <summary>Benno has taken its dents out meanwhile, and has not said so yet.</summary>
    public bool isStraightened;

    /// <summary>He drove in with its nose ahead.</summary>
    public bool isNoseIn;
}

public struct SavedPlace
{
    public SVector3 position;

    /// <summary>In degrees.</summary>
    public SVector3 angles;

    /// <summary>It lies in the car's trunk, and the place is one in there.</summary>
    public bool isInTrunk;

    /// <summary>He was carrying it.</summary>
    public bool isFromHand;
}
