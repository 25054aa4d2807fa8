namespace Kestrum;

/// <summary>"begin in bench" at the top of a demo spares it the way from the start of the game.</summary>
static class DemoScene
{
    const string Beginning = "begin in ";

    // Obeyed before the first frame; as a step there is nothing left to do.
    public static readonly DemoVerb Verb = DemoVerb.Do($"{Beginning}WORD", static _ => { });

    /// <summary>Null when it plays from the start.</summary>
    public static string? Of(string file) =>
        File.ReadLines(file).FirstOrDefault(line => line.StartsWith(Beginning, StringComparison.Ordinal))?[Beginning.Length..].Trim();
}
