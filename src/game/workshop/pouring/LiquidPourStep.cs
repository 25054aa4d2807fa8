namespace Kestrum;

/// <summary>One line of the list that leads through filling a tank.</summary>
public sealed class LiquidPourStep(string tipId, EPourStepType type, bool critical = false)
{
    public readonly string tipId = tipId;
    public readonly EPourStepType type = type;

    /// <summary>Nothing after it counts before it is done, and once it is, nothing before it matters any more.</summary>
    public readonly bool isCritical = critical;
    public bool completed;
}
