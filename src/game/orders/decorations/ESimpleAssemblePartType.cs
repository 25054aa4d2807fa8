namespace Kestrum;

/// <summary>A kind of decoration; a place takes only its own.</summary>
public enum ESimpleAssemblePartType { None = -1, XTreeBall = 1, XTreeStar, XTreeTop }
