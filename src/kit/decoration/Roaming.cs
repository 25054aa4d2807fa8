namespace Kestrum;

/// <summary>Goes round and round the place where it began, never on quite the same way, and looks where it goes.</summary>
public sealed class Roaming : Component, IEveryFrame
{
    const float Ahead = 0.02f;

    /// <summary>So many metres to each side.</summary>
    [MainField] public Vector3 Reach = new(40, 4, 40);

    /// <summary>Of one round.</summary>
    public float RoundSeconds = 30;

    /// <summary>How far it leans into the sharpest turns, in degrees.</summary>
    public float Lean;

    Vector3 home;
    float turns;

    protected override void OnStarted()
    {
        home = Transform.Position;
        turns = (home.X * 0.37f + home.Z * 0.73f) % 1; // neighbours begin elsewhere
    }

    public void EveryFrame(float seconds)
    {
        turns += seconds / RoundSeconds;
        Vector3 now = At(turns), way = At(turns + Ahead) - now, before = now - At(turns - Ahead);
        float turn = (before.Z * way.X - before.X * way.Z) / (way.Length() * before.Length() + 1e-6f);
        Transform.SetPose(home + now, Angles.LookAlong(way) * Angles.ToRotation(new Vector3(0, 0, -Lean * Math.Clamp(turn * 4, -1, 1))));
    }

    Vector3 At(float turn)
    {
        float a = turn * MathF.Tau;
        return Reach * new Vector3(0.75f * MathF.Sin(a) + 0.25f * MathF.Sin(a * 2.3f), MathF.Sin(a * 0.7f), 0.75f * MathF.Cos(a) + 0.25f * MathF.Cos(a * 1.6f));
    }
}
