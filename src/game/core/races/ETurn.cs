namespace Kestrum;

/// <summary>How the way goes on.</summary>
public enum ETurn { Left, Right, Ahead, Round }
