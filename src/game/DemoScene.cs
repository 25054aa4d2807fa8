namespace Kestrum;

/// <summary>"begin in bench", or in the race "0/2/1", at the top of a demo spares it the way from the start of the game; further down it goes elsewhere.</summary>
static class DemoScene
{
    const string Beginning = "begin in ", Garage = "main_menu";

    // At the top it was obeyed before the first frame.
    public static readonly DemoVerb Verb = new($"{Beginning}WORD", Begin) { Kind = static step => step.Text == Garage ? EStepKind.Owned : EStepKind.Staged };

    static IEnumerator<Wait> Begin(DemoStep step)
    {
        if (LaunchOptions.ReadRace(step.Text) is [_, var level, var race])
        {
            if (GameWorld.Self.race == null) CareerRaces.TryStart(GameWorld.Self, level, race);
        }
        else if (Stage.Current.Scenes.Active.Name != step.Text) Stage.Current.Scenes.Load(step.Text);
        yield return Wait.Frame;
    }

    /// <summary>Null when it plays from the start.</summary>
    public static string? Of(string file) =>
        File.ReadLines(file).FirstOrDefault(line => line.StartsWith(Beginning, StringComparison.Ordinal))?[Beginning.Length..].Trim();
}
