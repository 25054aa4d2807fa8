namespace Kestrum.Platform;

/// <summary>What the game told a body; unknown ones are 0.</summary>
sealed class MotionParameters
{
    readonly Dictionary<string, float> values = [];
    readonly HashSet<string> triggers = [];

    public float this[string name]
    {
        get => values.GetValueOrDefault(name);
        set => values[name] = value;
    }

    /// <summary>Counts for one frame.</summary>
    public void Trigger(string name) => triggers.Add(name);

    public bool IsTriggered(string name) => triggers.Contains(name);
    public bool IsSet(string name) => name != "" && (this[name] != 0 || IsTriggered(name));
    public void ForgetTriggers() => triggers.Clear();
}
