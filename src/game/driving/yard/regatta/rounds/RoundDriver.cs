namespace Kestrum;

/// <summary>Drives a round as somebody once drove it, and steers round whoever is there now.</summary>
public sealed class RoundDriver : Component, ILateFrame
{
    const float LooksAhead = 0.35f, Quickest = 6; // seconds, m/s
    const float CatchesUp = 1.4f, Brakes = 4, Earlier = 0.1f, Latest = 4; // of his pace, of it a second, seconds, seconds
    const float SetsOff = 2; // seconds after the start
    const float Reacts = 0.3f, MadeUp = 12, Stirs = 0.5f; // seconds; until he is where his round tells; metres
    const float RollsOn = 2.5f; // seconds behind the net
    const float Steers = 0.4f; // sideways for each metre ahead, at most
    const float BehindCar = 3, InTheWay = 1.7f, HidesWithin = 3.5f, NamelessWithin = 9; // metres

    const float Axle = 1.25f, Track = 0.7f, LooksFrom = 2, LooksTo = 5; // metres from his middle; metres above him and below that
    const float Loose = 0.6f, LevelsOut = 0.5f; // metres: his round is no more exact about heights; until he flies as it tells

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    public SceneObject car = null!, sign = null!;
    public SoftShade shade = null!;
    public Label playerName = null!;

    /// <summary>Between the player's car and the camera one looks through him.</summary>
    public Material clear = null!;

    /// <summary>One of them sits at his wheel.</summary>
    public List<Template> people = [];

    /// <summary>In his car.</summary>
    public Vector3 seat;

    Mesh? whole;
    SceneObject? figure;
    bool isClear, isGone;

    RegattaRound round = null!;
    Color paint;
    Vector3 start;
    float aside, flies;

    /// <summary>Seconds for which whoever drove this round sat there after the lights. He makes up for them on his way, or all would seem asleep.</summary>
    float slept;

    /// <summary>Not everybody fits through a gate at once: how many seconds he is behind his round, and how fast he drives of what he drove then.</summary>
    float late, pace;

    /// <summary>Seconds behind his round.</summary>
    public float Late => late;

    /// <param name="number">Among all who drive along.</param>
    public void Take(int number, RegattaRound driven, Vector3 firstGate, Color paint, ReadOnlySpan<Vector3> others, ReadOnlySpan<Vector3> buoys)
    {
        (round, start, playerName.Text, this.paint, aside, late, pace) = (driven, firstGate, driven.name, paint, 0, 0, 1);
        slept = 0;
        while (slept < MadeUp / 2 && (driven.PlaceAt(slept) - driven.PlaceAt(0)).XZDistance2() < Stirs * Stirs) slept += Earlier;
        slept = MathF.Max(slept - Reacts, 0);
        if (figure == null)
        {
            figure = people[number % people.Count].Spawn(car);
            figure.Transform.LocalPosition += seat;
        }
        Paint();
        // He stands and waits like everybody else.
        Transform.Rotation = AheadOn(driven.PlaceAt(SetsOff) - driven.PlaceAt(0)).LookRotation();
        for (; late < Latest; late += Earlier)
        {
            (Vector3 place, Vector3 way) = WayAt(-late);
            Vector3 ahead = AheadOn(way);
            aside = ElbowRoom.Find(place, ahead, 0, 0, others);
            if (ElbowRoom.IsFree(place, ahead, 0, aside, others) && ElbowRoom.MissesBuoys(place, ahead, aside, buoys)) break;
        }
        Show(0, 0, others, buoys);
    }

    /// <param name="time">Since his start.</param>
    /// <param name="seconds">Since he was shown last.</param>
    /// <param name="others">Places of the cars that he may not touch.</param>
    /// <param name="buoys">Between these he has to stay.</param>
    public void Show(float time, float seconds, ReadOnlySpan<Vector3> others, ReadOnlySpan<Vector3> buoys)
    {
        late = MathF.Max(late + (1 - pace) * seconds, 0);
        (Vector3 place, Vector3 way) = WayAt(time - late);
        isGone = time - late > round.seconds + RollsOn;
        Vector3 ahead = AheadOn(way);
        float before = aside, goal = ElbowRoom.Find(place, ahead, way.Length() / LooksAhead, aside, others);
        bool waits = late < Latest && !ElbowRoom.MissesBuoys(place, ahead, goal, buoys);
        if (waits) goal = aside;
        pace = Smooth.Towards(pace, waits ? 0 : late > 0 ? CatchesUp : 1, Brakes * seconds);
        aside = Smooth.Towards(aside, goal, Quickest * seconds);
        // He was cut off: there is no time left to do it gently.
        if (!ElbowRoom.IsFree(place, ahead, 0, aside, others)) aside = goal;
        Vector3 right = ElbowRoom.RightOf(ahead);
        place += aside * right;
        float forward = MathF.Max(way.Length(), 0.5f), sideways = (aside - before) / MathF.Max(seconds, 0.001f) * LooksAhead;
        StandOnGround(place, (ahead * forward + Math.Clamp(sideways, -Steers * forward, Steers * forward) * right).LookRotation());
        ShowNear();
    }

    /// <summary>With all wheels, unless he has just jumped.</summary>
    void StandOnGround(Vector3 place, Quaternion turn)
    {
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, turn).XZPlaneNormalized() * Axle, right = Vector3.Transform(Vector3.UnitX, turn).XZPlaneNormalized() * Track;
        if (Below(place + ahead) is { } front && Below(place - ahead - right) is { } left && Below(place - ahead + right) is { } other)
        {
            Vector3 back = (left + other) / 2;
            float level = (front.Y + back.Y) / 2;
            flies = MathF.Max(place.Y - level - Loose, 0);
            Quaternion standing = (front - back).LookRotation() * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(other.Y - left.Y, 2 * Track));
            (place.Y, turn) = (level + flies, Quaternion.Slerp(standing, turn, MathF.Min(flies / LevelsOut, 1)));
        }
        Transform.SetPose(place, turn);
    }

    Vector3? Below(Vector3 place) => Stage.Physics.Ray(place + LooksFrom * Vector3.UnitY, -Vector3.UnitY, LooksTo, ground, out Hit hit) ? hit.Point : null;

    Vector3 AheadOn(Vector3 way) => way.LengthSquared() > 0.04f ? Vector3.Normalize(way) : Transform.Forward;

    /// <summary>Where he was then, and the way from there that he looks ahead. Before his start he came straight to it, and so he goes on behind the net: whoever stood there would be in everybody's way.</summary>
    (Vector3 Place, Vector3 Way) WayAt(float time)
    {
        if (time > 0) time += slept * MathF.Max(1 - time / MadeUp, 0);
        float known = Math.Clamp(time, 0, MathF.Max(MathF.Min(round.seconds, (round.way.Count - 1) * RegattaRound.SecondsApart) - LooksAhead, 0));
        Vector3 place = start + round.PlaceAt(known), way = start + round.PlaceAt(known + LooksAhead) - place;
        return (place + way / LooksAhead * (time - known), way);
    }

    public bool IsUnderWay(float time) => round != null && time < round.seconds;

    /// <summary>Nobody wants to look out of somebody else's car, through it at his own, or at one huge letter of his name.</summary>
    void ShowNear()
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        Vector3 eye = camera.Transform.Position;
        float far = Vector3.Distance(eye, Transform.Position);
        bool isBetween = Quorv_SceneManager.Instance.activePlayerVehicle is { } own && own.IsAlive() && Vector3.Distance(eye, own.Transform.Position) > BehindCar && IsBetween(eye, own.Transform.Position);
        (car.Active, sign.Active) = (!isGone && (!isBetween || far > HidesWithin), !isGone && far > NamelessWithin);
        if (isBetween != isClear) BecomeClear(!isClear);
        shade.Enabled = flies == 0 && !isClear && !isGone;
    }

    /// <summary>Whoever drives beside the player hides nothing.</summary>
    bool IsBetween(Vector3 eye, Vector3 own)
    {
        Vector3 way = own - eye, to = Transform.Position - eye;
        float share = Math.Clamp(Vector3.Dot(to with { Y = 0 }, way) / MathF.Max(way.XZDistance2(), 1), 0, 1);
        return (to - share * way).XZDistance2() < InTheWay * InTheWay;
    }

    void BecomeClear(bool on)
    {
        isClear = on;
        MeshView view = car.Get<MeshView>()!;
        whole ??= view.Mesh!;
        // Through his paint one would see seats, engine and all.
        (view.Mesh, view.Materials, view.CastsShadow) = (on ? whole.Shell : whole, on ? [clear] : [], !on);
        figure?.Active = !on;
        Paint();
    }

    /// <summary>His color goes before that of the material: he would be a blob of it over what lies behind him.</summary>
    void Paint() => car.Get<TrafficColorView>()?.Paint(isClear ? clear.Color : paint);

    /// <summary>His name is read from everywhere.</summary>
    public void LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is { } camera) sign.Transform.Rotation = Angles.LookAlong(sign.Transform.Position - camera.Transform.Position);
    }
}
