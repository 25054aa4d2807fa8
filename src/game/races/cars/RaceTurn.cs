namespace Kestrum;

public enum ETurn { Left, Right, Ahead }

/// <summary>Where a race could be lost on the way: a crossing or a sharp bend, and how it goes on there.</summary>
public sealed class RaceTurn : Component
{
    [MainField] public ETurn turn;

    /// <summary>Metres from the start of the line.</summary>
    [NotAuthored] public float along;
}
