namespace Kestrum;

/// <summary>Drives a round as somebody once drove it, and steers round whoever is there now.</summary>
public sealed class RoundDriver : Component, ILateFrame
{
    const float LooksAhead = 0.35f, Quickest = 6; // seconds, m/s
    const float BehindCar = 3, ClearWithin = 5.5f, HidesWithin = 3.5f, NamelessWithin = 9; // metres

    public SceneObject car = null!, sign = null!;
    public Label playerName = null!;

    /// <summary>Between the player's car and the camera one looks through him.</summary>
    public Material clear = null!;

    readonly List<MeshView> views = [];
    bool isClear;

    RegattaRound round = null!;
    Color paint;
    Vector3 start;
    float aside;

    public void Take(RegattaRound driven, Vector3 firstGate, Color paint, ReadOnlySpan<Vector3> others)
    {
        (round, start, playerName.Text, this.paint, aside) = (driven, firstGate, driven.name, paint, 0);
        Paint();
        Show(0, float.MaxValue, others);
    }

    /// <param name="time">Since his start.</param>
    /// <param name="seconds">Since he was shown last.</param>
    /// <param name="others">Places of the cars that he may not touch.</param>
    public void Show(float time, float seconds, ReadOnlySpan<Vector3> others)
    {
        Vector3 place = start + round.PlaceAt(time), way = start + round.PlaceAt(time + LooksAhead) - place;
        Vector3 ahead = way.LengthSquared() > 0.04f ? Vector3.Normalize(way) : Transform.Forward;
        float before = aside, goal = ElbowRoom.Find(place, ahead, way.Length() / LooksAhead, aside, others);
        aside = Smooth.Towards(aside, goal, Quickest * seconds);
        // He was cut off: there is no time left to do it gently.
        if (!ElbowRoom.IsFree(place, ahead, 0, aside, others)) aside = goal;
        Vector3 right = ElbowRoom.RightOf(ahead);
        Transform.Position = place + aside * right;
        Transform.Rotation = (ahead * MathF.Max(way.Length(), 0.5f) + Math.Clamp(aside - before, -Quickest * seconds, Quickest * seconds) / MathF.Max(seconds, 0.001f) * LooksAhead * right).LookRotation();
        ShowNear();
    }

    public bool IsUnderWay(float time) => round != null && time < round.seconds;

    /// <summary>Nobody wants to look out of somebody else's car, through it at his own, or at one huge letter of his name.</summary>
    void ShowNear()
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        float far = Vector3.Distance(camera.Transform.Position, Transform.Position);
        bool isOutside = Quorv_SceneManager.Instance.activePlayerVehicle is { } own && own.IsAlive() && Vector3.Distance(camera.Transform.Position, own.Transform.Position) > BehindCar;
        (car.Active, sign.Active) = (!isOutside || far > HidesWithin, far > NamelessWithin);
        if ((isOutside && far < ClearWithin) != isClear) BecomeClear(!isClear);
    }

    void BecomeClear(bool on)
    {
        isClear = on;
        if (views.Count == 0) car.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views) (view.Materials, view.CastsShadow) = (on ? [clear] : [], !on);
        Paint();
    }

    /// <summary>His color goes before that of the material, and would cover what lies behind him.</summary>
    void Paint() => car.Get<TrafficColorView>()?.Paint(isClear ? paint with { A = clear.Color.A } : paint);

    /// <summary>His name is read from everywhere.</summary>
    public void LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is { } camera) sign.Transform.Rotation = Angles.LookAlong(sign.Transform.Position - camera.Transform.Position);
    }
}
