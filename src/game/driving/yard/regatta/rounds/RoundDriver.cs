namespace Kestrum;

/// <summary>Drives a round as somebody once drove it: to be seen, not to be touched.</summary>
public sealed class RoundDriver : Component, ILateFrame
{
    const float LooksAhead = 0.35f, ClearWithin = 11, HidesWithin = 5, NamelessWithin = 9; // seconds, metres

    public SceneObject car = null!, sign = null!;
    public Label playerName = null!;

    /// <summary>Near the player one looks through him, since one can drive through him as well.</summary>
    public Material clear = null!;

    readonly List<MeshView> views = [];
    bool isClear;

    RegattaRound round = null!;
    Color paint;
    Vector3 start;

    public void Take(RegattaRound driven, Vector3 firstGate, Color paint)
    {
        (round, start, playerName.Text, this.paint) = (driven, firstGate, driven.name, paint);
        Paint();
        Show(0);
    }

    public void Show(float time)
    {
        Vector3 place = round.PlaceAt(time), way = round.PlaceAt(time + LooksAhead) - place;
        Transform.Position = start + place;
        if (way.LengthSquared() > 0.04f) Transform.Rotation = way.LookRotation();
        // Nobody wants to look out of somebody else's car, through it at his own, or at one huge letter of his name.
        float far = Stage.Drawing.Camera is { } camera ? Vector3.Distance(camera.Transform.Position, Transform.Position) : float.MaxValue;
        (car.Active, sign.Active) = (far > HidesWithin, far > NamelessWithin);
        float near = Quorv_SceneManager.Instance.activePlayerVehicle is { } own && own.IsAlive() ? Vector3.Distance(own.Transform.Position, Transform.Position) : float.MaxValue;
        if (near < ClearWithin != isClear) BecomeClear(!isClear);
    }

    public bool IsUnderWay(float time) => round != null && time < round.seconds;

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
