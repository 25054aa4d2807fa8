/*
 * Picks which state of a layer plays and works out the layer's pose from it. Advance asks Next for
 * a change, starts it through ChangeTo and moves time on. Write then lays the playing state into
 * pose and, while a fade runs, mixes in what is being left. ChangeTo may fade from what the last
 * Write put into pose, so pose has to keep its values between steps.
 */
using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Plays the states of one layer and changes over between them.</summary>
sealed class LayerPlayer
{
    readonly MotionParameters parameters;
    readonly StatePlayer[] states;
    readonly Posture pose, left;
    StatePlayer now;
    bool endsWithParameter;

    // What is faded out: a state that still plays, or after a change within a change the pose of that moment.
    StatePlayer? before;
    float fade = 1, fadeSeconds;
    bool isSeen;

    public LayerPlayer(MotionLayer layer, Skeleton skeleton, MotionParameters parameters)
    {
        this.parameters = parameters;
        states = [.. layer.States.Select(state => new StatePlayer(state, skeleton))];
        // A joint gets 1 when it or anything above it is named, so naming an upper arm takes the
        // hand along.
        Shares = [.. skeleton.Joints.Select(joint => layer.Joints.Count == 0 || IsBelow(joint.Object, layer.Joints) ? 1f : 0)];
        (pose, left) = (new Posture(Shares.Length), new Posture(Shares.Length));
        now = states[0];

        static bool IsBelow(SceneObject joint, List<string> names)
        {
            for (SceneObject? at = joint; at != null; at = at.Parent)
                if (names.Contains(at.Name))
                    return true;
            return false;
        }
    }

    public float Weight { get; set; } = 1;

    /// <summary>How much of each joint belongs to it.</summary>
    public float[] Shares { get; }
    public Posture Posture => pose;
    public StatePlayer Now => now;

    /// <summary>Returns false if there is no such state.</summary>
    public bool Play(string name, float seconds, float progress)
    {
        foreach (StatePlayer state in states)
            if (state.State.Name == name)
            {
                ChangeTo(state, seconds, progress);
                return true;
            }
        return false;
    }

    public void Advance(float seconds, float speed, Action<string>? happened)
    {
        if (Next() is { } next)
        {
            // Whoever sits when he is first seen has not just sat down.
            ChangeTo(next, isSeen ? next.State.FadeSeconds : 0, 0, parameters.IsTriggered(next.State.When));
            // Has to follow ChangeTo, which clears it. After Play it stays false, so a parameter
            // that is not set does not end that state.
            endsWithParameter = next.State.When != "" && !next.PlaysOnce;
        }
        isSeen = true;
        now.Advance(seconds, speed, parameters, happened);
        if (fade >= 1) return;
        // What fades out keeps moving but gets no listener, so its events are not reported.
        before?.Advance(seconds, speed, parameters, null);
        fade = fadeSeconds > 0 ? MathF.Min(fade + seconds / fadeSeconds, 1) : 1;
    }

    public void Write()
    {
        now.Write(pose);
        if (fade >= 1) return;
        before?.Write(left);
        // Eases at both ends: at fade 0.25 the old pose still has 1 - 0.0625 * 2.5 = 0.84, at 0.5
        // half.
        float share = 1 - fade * fade * (3 - 2 * fade);
        for (int joint = 0; joint < Shares.Length; joint++)
        {
            pose.Turns[joint] = Quaternion.Lerp(pose.Turns[joint], left.Turns[joint], share);
            pose.Places[joint] = Vector3.Lerp(pose.Places[joint], left.Places[joint], share);
        }
    }

    StatePlayer? Next()
    {
        bool isEnding = now.IsEnding(now.State.FadeSeconds), isWanted = now.PlaysOnce || parameters.IsSet(now.State.When);
        foreach (StatePlayer state in states)
        {
            // List order is rank: while the playing state is wanted and not ending, the search
            // stops here, so only earlier states interrupt it.
            if (state == now && isWanted && !isEnding) return null;
            if (state != now && parameters.IsSet(state.State.When) && (state.State.After.Count == 0 || state.State.After.Contains(now.State.Name))) return state;
        }
        // A state that names itself in Then is held even past its end, until the loop above finds
        // another.
        if (!isEnding && (isWanted || !endsWithParameter) || now.State.Then == now.State.Name) return null;
        StatePlayer next = now.State.Then == "" ? states[0] : Array.Find(states, state => state.State.Name == now.State.Then) ?? states[0];
        return next == now ? null : next;
    }

    void ChangeTo(StatePlayer next, float seconds, float progress, bool playsOnce = false)
    {
        // One player has a single Progress and cannot fade against itself, and left holds only one
        // old pose. Both cases therefore fade from a still copy of the last written pose.
        if (fade < 1 || next == now)
        {
            left.CopyFrom(pose);
            before = null;
        }
        else before = now;
        (now, fade, fadeSeconds) = (next, seconds > 0 ? 0 : 1, seconds);
        endsWithParameter = false;
        now.Begin(progress, playsOnce);
    }
}
