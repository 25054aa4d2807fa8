namespace Kestrum;

/// <summary>Whoever listens within these walls hears them answer.</summary>
public sealed class EchoingPlace : Component, ILateFrame
{
    /// <summary>Corners, from this object.</summary>
    public Vector3 from, to;

    /// <summary>Until an echo has gone, and how loud it is beside what it answers.</summary>
    [Limits(0.1f, 8)] public float seconds = 0.8f;
    [Limits(0, 1)] public float level = 0.2f;

    /// <summary>Whoever listens is in there.</summary>
    [NotAuthored] public bool IsHeard { get; private set; }

    public void LateFrame(float frameSeconds)
    {
        if (Stage.Mixer.Place is not { } ears) return;
        Vector3 place = Transform.PointToLocal(ears);
        SetHeard(place == Vector3.Clamp(place, Vector3.Min(from, to), Vector3.Max(from, to)));
    }

    protected override void OnDisabled() => SetHeard(false);

    void SetHeard(bool now)
    {
        if (now == IsHeard) return;
        IsHeard = now;
        Stage.Mixer.Echo = now ? new Echo(seconds, level) : default;
    }
}
