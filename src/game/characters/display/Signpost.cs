namespace Kestrum;

/// <summary>Words on the screen over something in the world: whoever taps them means that thing, and has it done, and a swipe across them looks round.</summary>
public sealed class Signpost : CanvasComponent
{
    [NotAuthored] public Vector3 Place { get; set; }

    /// <summary>Something to be done with it; null for what is only to be seen.</summary>
    [NotAuthored] public Entity? Thing { get; set; }

    /// <summary>He looks at it, and the first button does what is written here.</summary>
    [NotAuthored] public bool IsAimedAt { get; set; }
}
