namespace Kestrum;

/// <summary>Why something cannot be built. The text of each is named after it: "shape_Crossing".</summary>
public enum EShapeFault { None, FewCorners, ManyCorners, DoubleCorner, Crossing, Backwards, Flat, Lean }
