/*
 * Runs the movements of one state on a shared Progress and blends the two whose values lie around
 * the blend parameter. Begin sets the starting point, Advance chooses the pair and moves Progress
 * on, and Write mixes the pair into a posture. The pair lives in lower and towardsNext, which
 * Length and the pace also depend on.
 */
namespace Kestrum.Platform;

/// <summary>A state of one body while it plays. Its movements run side by side, so that their steps fall together.</summary>
sealed class StatePlayer
{
    const float LeastPace = 0.3f, GreatestPace = 2;

    readonly Movement[] movements;
    readonly float[] values;
    readonly (string Name, float At)[] events;
    int lower;
    float towardsNext;

    public StatePlayer(MotionState state, Skeleton skeleton)
    {
        State = state;
        (Movement Movement, float Value)[] chosen = [.. MovementsOf(state).Select(pair => (skeleton.Find(pair.Key), pair.Value)).Where(pair => pair.Item1 != null).OrderBy(pair => pair.Value)!];
        (movements, values) = ([.. chosen.Select(pair => pair.Movement)], [.. chosen.Select(pair => pair.Value)]);
        if (movements.Length == 0) throw new ContentException($"the state '{state.Name}' needs a movement that '{skeleton.Object.Path}' does not know");
        // Seconds become shares of the first movement's length, as nothing is blended yet: 0.5 s
        // of 2 s is 0.25. The lower bound avoids dividing by zero for a single pose.
        events = [.. movements[0].Moments.Concat(state.Events.Select(pair => (pair.Key, pair.Value))).Select(moment => (moment.Item1, moment.Item2 / Math.Max(Length, 0.001f)))];
    }

    public static IEnumerable<KeyValuePair<string, float>> MovementsOf(MotionState state) => state.Movements.Count > 0 ? state.Movements : [new(state.Name, 0)];

    public MotionState State { get; }

    /// <summary>1 is the end; what loops goes on from there.</summary>
    public float Progress { get; private set; }

    /// <summary>Began with a trigger, and ends after one round.</summary>
    public bool PlaysOnce { get; private set; }

    public float Length => Mixed(movements[lower].Length, movements[Next].Length);
    public bool Loops => movements[0].Loops;

    /// <summary>The next state can already begin to fade in.</summary>
    public bool IsEnding(float fadeSeconds) => (!Loops || PlaysOnce) && (1 - Progress) * Length <= fadeSeconds * State.Pace;

    public void Begin(float progress, bool playsOnce) => (Progress, PlaysOnce) = (progress, playsOnce);

    /// <summary>The speed is that of the body over the ground, measured in the size of the movements.</summary>
    public void Advance(float seconds, float speed, MotionParameters parameters, Action<string>? happened)
    {
        // Comes first because the ground speed and Length below are mixed from the chosen pair.
        if (State.Blend != "") Choose(State.Blend == Animator.Speed ? speed : parameters[State.Blend]);
        float pace = State.Pace, natural = Mixed(movements[lower].GroundSpeed, movements[Next].GroundSpeed);
        // With a natural speed of 1.5, going 6 would give 4 and is held to 2. A negative speed
        // plays backwards.
        if (State.FollowsGround && natural > 0) pace *= MathF.CopySign(Math.Clamp(MathF.Abs(speed) / natural, LeastPace, GreatestPace), speed);

        float before = Progress;
        Progress += Length > 0 ? seconds * pace / Length : 0;
        if (!Loops || PlaysOnce) Progress = Math.Clamp(Progress, 0, 1);
        // Progress may be past 1 here, so an event behind the start counts for the next round:
        // from 0.9 to 1.1, one at 0.05 is tested as 1.05 and reported. Wrapping before this would
        // lose it.
        if (happened != null)
            foreach ((string name, float at) in events)
                if ((at < before ? at + 1 : at) < Progress)
                    happened(name);
        if (Loops && !PlaysOnce) Progress -= MathF.Floor(Progress);
    }

    public void Write(Posture pose)
    {
        movements[lower].MixInto(pose, Progress, 1);
        if (towardsNext > 0) movements[Next].MixInto(pose, Progress, towardsNext);
    }

    int Next => Math.Min(lower + 1, movements.Length - 1);

    void Choose(float value)
    {
        // For values 0, 2 and 5, a 3 gives lower 1 and a third of the way to the next; a 7 stays
        // fully on the last.
        lower = 0;
        while (lower < movements.Length - 2 && values[lower + 1] < value) lower++;
        float width = values[Next] - values[lower];
        towardsNext = width <= 0 ? 0 : Math.Clamp((value - values[lower]) / width, 0, 1);
    }

    float Mixed(float one, float other) => one + (other - one) * towardsNext;
}
