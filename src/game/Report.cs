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

    /// <summary>A remark only: a new text need not wait for all who translate.</summary>
    public static void TextsInEnglish(Content content)
    {
        foreach (ELanguage language in LocalizationsDB.LanguagesOf(content))
            if (LocalizationsDB.NotYetIn(language, content).ToList() is { Count: > 0 } ids)
                Console.WriteLine($"Still in English for players of {language}: {string.Join(", ", ids)}");
    }
}
