namespace Kestrum;

/// <summary>The guide's markers never lie over it: it is there to be read or pressed.</summary>
public sealed class ClearOfMarkers : CanvasComponent
{
    /// <summary>In pixels, beyond the usual gap: close to words about another thing a marker reads as one of them.</summary>
    public float apart;
}
