namespace Kestrum;

/// <summary>What has been called across lately: nobody says the same in this race and the next.</summary>
public sealed class RivalLines
{
    const int Apart = 5; // races
    const int Shuffled = 1000;

    readonly Dictionary<string, int> said = [];
    int race;

    public void BeginRace() => race++;

    /// <summary>The text that he has not said for longest, of new ones any; null while all are still in everybody's ears.</summary>
    public string? Take(string uid, string moment)
    {
        string first = $"rival_{uid}_{moment}", key = first;
        string? best = null;
        int before = race - Apart + 1;
        for (int next = 2; LocalizationsDB.Translate(key, out _); key = $"{first}_{next++}")
            if (said.GetValueOrDefault(key, -Random.Shared.Next(1, Shuffled)) is var when && when < before)
                (best, before) = (key, when);
        if (best == null) return null;
        said[best] = race;
        return RLM.Translate(best);
    }
}
