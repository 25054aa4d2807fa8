namespace Kestrum;

/// <summary>Lists of places that belong to no single car.</summary>
public sealed class CarPartList : Asset
{
    [Authored] List<string> car10PartsToSetUnistalled = [];
    [Authored] List<string> bodykitsParts = [];

    /// <summary>What is still open on the car that everybody begins with; all else is done.</summary>
    public List<string> Car10PartsToSetUnistalled => car10PartsToSetUnistalled;

    /// <summary>Inner parts that the kit shop shows.</summary>
    public List<string> BodykitsParts => bodykitsParts;
}
