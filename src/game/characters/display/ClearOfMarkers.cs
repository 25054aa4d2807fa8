namespace Kestrum;

/// <summary>The guide's markers never lie over it: it is there to be read or pressed.</summary>
public sealed class ClearOfMarkers : CanvasComponent;
