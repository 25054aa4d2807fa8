namespace Kestrum;

static class Report
{
    /// <summary>Prints them; false when there are none.</summary>
    public static bool Mistakes(IReadOnlyList<Mistake> mistakes)
    {
        foreach (Mistake mistake in mistakes) Console.WriteLine(mistake);
        Console.WriteLine(mistakes.Count == 0 ? "All content is in order." : $"{mistakes.Count} mistakes.");
        return mistakes.Count > 0;
    }
}
