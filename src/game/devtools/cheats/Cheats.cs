namespace Kestrum;

/// <summary>All commands that bring the game into some state at once. Classes with <see cref="CheatsAttribute"/> offer them.</summary>
public static class Cheats
{
    const float Longest = 1200; // another scene, on a busy machine

    /// <summary>By group.</summary>
    public static IReadOnlyList<Cheat> All => field ??=
        [.. ContentFolder.Code.SelectMany(static code => code.GetTypes()).Where(static type => type.IsDefined(typeof(CheatsAttribute), false)).SelectMany(Cheat.Of).OrderBy(static cheat => cheat.Group, StringComparer.Ordinal)];

    /// <summary>"cheat "energy 10"" spares a demo the hour in which a player would earn it.</summary>
    public static readonly DemoVerb Verb = new("cheat TEXT", Play) { Patience = Longest, Kind = static step => Meant(step.Text, All)?.Kind ?? EStepKind.Staged };

    /// <summary>For demos that use it as one who builds the game does.</summary>
    public static readonly DemoVerb MenuVerb = DemoVerb.Do("given the cheat menu", static _ => CheatUI.SpawnIfNot());

    /// <summary>Does what a text such as "energy 10" says, and gives back what there is to tell. A <see cref="DemoFailure"/> says why it cannot be done.</summary>
    public static Task<string?> Do(string text) => Do(text, All);

    /// <summary>Whether it begins with the name of one.</summary>
    public static bool Knows(string text) => WordsOf(text) is var said && All.Any(cheat => cheat.Match(said) > 0);

    internal static async Task<string?> Do(string text, IReadOnlyList<Cheat> known)
    {
        string[] said = WordsOf(text);
        Cheat meant = Meant(text, known) ?? throw new DemoFailure($"there is no cheat '{text}'{Suggest.Instead(text, known.Select(static cheat => cheat.Name))}");
        return await meant.Do(said[meant.Match(said)..]);
    }

    static Cheat? Meant(string text, IReadOnlyList<Cheat> known)
    {
        string[] said = WordsOf(text);
        return known.MaxBy(cheat => cheat.Match(said)) is { } meant && meant.Match(said) > 0 ? meant : null;
    }

    static string[] WordsOf(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    static IEnumerator<Wait> Play(DemoStep step)
    {
        Task<string?> doing = Do(step.Text);
        while (!doing.IsCompleted) yield return Wait.Frame;
        if (doing.GetAwaiter().GetResult() is { } answer) Console.WriteLine($"{step.Text}: {answer}");
        yield return Wait.Frame;
    }
}
