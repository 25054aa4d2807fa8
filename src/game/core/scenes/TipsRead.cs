namespace Kestrum;

/// <summary>Tips from the loading screens: each comes once before any comes again, over evenings too.</summary>
[SavedAs("Kestrum.TipsRead")]
public sealed class TipsRead
{
    public List<string> tips = [];

    /// <param name="first">For who has seen nothing yet that a tip could be about.</param>
    public string? Next(IReadOnlyList<string> all, string first = "")
    {
        if (tips.Count == 0 && first != "")
        {
            tips.Add(first);
            return first;
        }
        // Once he knows them all they come round in the same order, and none soon after itself.
        string? next = all.Except(tips).ToList().Random() ?? tips.Find(all.Contains);
        if (next == null) return null;
        tips.Remove(next);
        tips.Add(next);
        return next;
    }
}
