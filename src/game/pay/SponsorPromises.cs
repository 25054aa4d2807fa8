namespace Kestrum;

/// <summary>When sponsors have time again, and what they could not do yet, such as a can from a machine that the player has walked away from.</summary>
[SavedAs("Kestrum.SponsorPromises")]
public sealed class SponsorPromises
{
    public readonly Dictionary<string, int> waiting = [];
    public DateTimeData allBack = new();

    /// <summary>Until then none of them offers anything.</summary>
    public DateTimeData awayUntil = new();

    public void Add(string placement) => waiting[placement] = waiting.GetValueOrDefault(placement) + 1;

    public bool TryTake(string placement)
    {
        if (!waiting.ContainsKey(placement)) return false;
        if (--waiting[placement] <= 0) waiting.Remove(placement);
        return true;
    }
}
