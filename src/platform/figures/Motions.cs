namespace Kestrum.Platform;

/// <summary>
/// What a body does when: states that show its movements, in layers that lie over each other. The game sets parameters;
/// the states tell which of them they wait for.
/// </summary>
public sealed class Motions : Asset, IChecked
{
    /// <summary>The first one moves the whole body, each further one its joints over that.</summary>
    public List<MotionLayer> Layers = [];

    public void Check(Complaints complaints)
    {
        foreach (MotionLayer layer in Layers)
        {
            if (layer.States.Count == 0) complaints.Add("layers", $"layer '{layer.Name}' has no states; its first one is what it rests in");
            foreach (MotionState state in layer.States)
                foreach (string named in state.After.Append(state.Then))
                    if (named != "" && !layer.States.Exists(other => other.Name == named))
                        complaints.Add("layers", $"'{state.Name}' names the state '{named}', but layer '{layer.Name}' has only: {string.Join(", ", layer.States.Select(other => other.Name))}");
        }
    }
}

/// <summary>States of which one plays at a time. It rests in the first one.</summary>
[Authored]
public sealed class MotionLayer
{
    [KeyField] public string Name = "";

    /// <summary>It moves these and all that hangs on them; without any the whole body.</summary>
    public List<string> Joints = [];

    /// <summary>Earlier ones go first when several are waited for.</summary>
    public List<MotionState> States = [];
}

[Authored]
public sealed class MotionState
{
    [KeyField] public string Name = "";

    /// <summary>The movements between which <see cref="Blend"/> chooses, each with the value at which it shows alone. Without any, the one of the state's own name.</summary>
    public Dictionary<string, float> Movements = [];

    /// <summary>A parameter; "speed" is how fast the body goes over the ground, in m/s.</summary>
    public string Blend = "";

    /// <summary>Plays as fast as the body goes over the ground, so that feet do not slide.</summary>
    public bool FollowsGround;
    public float Pace = 1;

    /// <summary>Begins when this parameter is set, and ends with it; after a trigger it plays once.</summary>
    public string When = "";

    /// <summary>It only begins by itself after one of these; without any after all.</summary>
    public List<string> After = [];

    /// <summary>What follows at its end. Its own name lets it stay in its last pose; without one, the layer goes to rest.</summary>
    public string Then = "";

    /// <summary>For changing over to it, where nobody asks for another time.</summary>
    public float FadeSeconds = 0.2f;

    /// <summary>For the game to ask about.</summary>
    public List<string> Tags = [];

    /// <summary>What the game shall hear of, and after how many seconds. Models note some themselves.</summary>
    public Dictionary<string, float> Events = [];
}
