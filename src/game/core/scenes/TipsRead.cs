namespace Kestrum;

/// <summary>Tips from the loading screens: each comes once before any comes again, over evenings too.</summary>
[SavedAs("Kestrum.TipsRead")]
public sealed class TipsRead
{
    public List<string> tips = [];

    public string? Next(IReadOnlyList<string> all)
    {
        string? last = tips.LastOrDefault();
        if (all.All(tips.Contains)) tips.Clear();
        string? next = all.Except(tips).Where(tip => tip != last).ToList().Random() ?? last;
        if (next != null) tips.Add(next);
        return next;
    }
}
