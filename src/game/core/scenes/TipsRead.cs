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
        string? last = tips.LastOrDefault();
        if (all.All(tips.Contains)) tips.Clear();
        string? next = all.Except(tips).Where(tip => tip != last).ToList().Random() ?? last;
        if (next != null) tips.Add(next);
        return next;
    }
}
