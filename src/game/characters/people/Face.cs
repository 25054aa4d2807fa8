namespace Kestrum;

public enum EMood { Calm, Warm, Cross }

/// <summary>Blinks, glances about or at somebody, shows a mood and moves the lips. It adds to what the body does.</summary>
[Needs<Animator>]
public sealed class Face : Component, ILateFrame, IChecked
{
    const float Awake = 0.22f; // how much wider eyes are open than their models have them
    const float LidsClose = 54 * Degree, JawOpens = 13 * Degree, Degree = MathF.PI / 180;
    const float MoodsPerSecond = 4, HeadTurnsPerSecond = 3.5f, EyesTurnPerSecond = 32, BlinkSeconds = 0.17f;

    static readonly string[] names = ["head", "lids", "lower lids", "jaw", "upper lip", "lower lip", "eye l", "eye r", "brow l", "brow r", "mouth l", "mouth r"];
    static readonly string[] brows = ["brow l", "brow r"], corners = ["mouth l", "mouth r"];

    // How far head and eyes go, to the sides and up; beyond that one would have to step round.
    static readonly Vector2 headReach = new(52 * Degree, 22 * Degree), eyesReach = new(24 * Degree, 13 * Degree);

    public EMood mood;

    /// <summary>How far the upper lids hang while he is awake, 0 to 1.</summary>
    public float heavyLids = 0.18f;

    /// <summary>Who is photographed must not.</summary>
    public bool blinks = true;

    /// <summary>What he keeps an eye on while the game asks for nothing else.</summary>
    public Transform? watches;

    readonly Lips lips = new();
    readonly Dictionary<string, (Transform Joint, Vector3 Place)> joints = [];
    Vector2 headTurn, eyesTurn, glance;
    float warm, cross, nextBlink = 1, nextGlance, raised;

    Murmur? Voice => field ??= Object.Get<Murmur>();
    Animator Body => field ??= Object.Get<Animator>()!;

    /// <summary>A place in the world to look at. Without one his eyes wander.</summary>
    [NotAuthored] public Vector3? LookAt { get; set; }

    /// <summary>Forms the words of a text that is already translated.</summary>
    public void Say(string text)
    {
        lips.Pace = Voice?.voice.pace ?? 1;
        lips.Say(text);
    }

    public void FallSilent()
    {
        lips.Stop();
        Voice?.Stop();
    }

    public void LateFrame(float seconds)
    {
        // What is added here must be set anew by the body in each frame.
        if (seconds <= 0 || !Body.IsRunning) return;
        lips.Advance(seconds);
        if (lips.IsSpeaking) Voice?.Follow(lips.Text, lips.Letter);
        float share = 1 - MathF.Exp(-MoodsPerSecond * seconds);
        warm += ((mood == EMood.Warm ? 1 : 0) - warm) * share;
        cross += ((mood == EMood.Cross ? 1 : 0) - cross) * share;
        // Who talks stresses words with the brows.
        raised += ((lips.IsSpeaking && lips.Shape.Open > 0.7f ? 1 : 0) - raised) * share;

        Glance(seconds);
        MoveLids(seconds);
        MoveBrows();
        MoveMouth();
    }

    void IChecked.Check(Complaints complaints)
    {
        if (names.FirstOrDefault(name => Object.FindBelow(name) == null) is { } missing)
            complaints.Add("mood", $"there is no '{missing}' to move here; a Face belongs on a person");
    }

    protected override void OnStarted()
    {
        nextBlink = 1 + Random.Shared.NextSingle() * 4;
        // Who stands beside somebody does not shift his weight together with him.
        if (Body.StateOf() == "Idle") Body.Play("Idle", from: Random.Shared.NextSingle());
        foreach (string name in names)
        {
            Transform joint = Object.FindBelow(name)!.Transform;
            joints[name] = (joint, joint.LocalPosition);
        }
    }

    void Glance(float seconds)
    {
        Transform head = joints["head"].Joint, chest = head.Object.Parent!.Parent!.Transform;
        Vector3? target = LookAt ?? watches?.Position;
        nextGlance -= seconds;
        if (nextGlance <= 0)
        {
            float wide = target == null ? 9 : lips.IsSpeaking ? 4 : 1.5f;
            glance = new Vector2(Random.Shared.NextSingle() - 0.5f, (Random.Shared.NextSingle() - 0.6f) * 0.4f) * (2 * wide * Degree);
            nextGlance = 0.5f + 2.2f * Random.Shared.NextSingle();
        }

        Vector2 wanted = target is { } place ? AnglesTo(chest, head.Position, place) : Vector2.Zero;
        // Nobody twists his neck for what is behind him.
        if (MathF.Abs(wanted.X) > 2 * headReach.X) wanted = Vector2.Zero;
        headTurn += (Vector2.Clamp(wanted * 0.8f, -headReach, headReach) - headTurn) * (1 - MathF.Exp(-HeadTurnsPerSecond * seconds));
        head.LocalRotation = Turn(headTurn) * head.LocalRotation;

        Vector2 eyes = (target is { } seen ? AnglesTo(head, joints["lids"].Joint.Position, seen) : Vector2.Zero) + glance;
        eyes = Vector2.Clamp(eyes, -eyesReach, eyesReach);
        if (Vector2.Distance(eyes, eyesTurn) > 16 * Degree) nextBlink = MathF.Min(nextBlink, 0); // large glances come with a blink
        eyesTurn += (eyes - eyesTurn) * (1 - MathF.Exp(-EyesTurnPerSecond * seconds));
        joints["eye l"].Joint.LocalRotation = joints["eye r"].Joint.LocalRotation = Turn(eyesTurn);
    }

    void MoveLids(float seconds)
    {
        nextBlink -= seconds;
        if (nextBlink < -BlinkSeconds) nextBlink = Random.Shared.NextSingle() < 0.15f ? 0.12f : 1.5f + 4 * Random.Shared.NextSingle();
        float blink = blinks && nextBlink < 0 ? Math.Clamp(2.4f * MathF.Sin(MathF.PI * -nextBlink / BlinkSeconds), 0, 1) : 0;
        // Lids follow the eyes up and down, and the falling or frightened body may have shut them itself.
        Transform lids = joints["lids"].Joint;
        float open = heavyLids - Awake + 0.12f * cross - 0.22f * raised + 0.9f * eyesTurn.Y / LidsClose;
        float shut = MathF.Max(2 * MathF.Asin(lids.LocalRotation.X) / LidsClose, float.Lerp(open, 1, blink));
        lids.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, shut * LidsClose);
        Place("lower lids", new Vector3(0, 0.0022f * warm + 0.0010f * cross + 0.0008f * blink, 0));
    }

    void MoveBrows()
    {
        foreach (string name in brows)
        {
            float side = MathF.Sign(joints[name].Place.X);
            Place(name, new Vector3(-0.0016f * cross * side, 0.0012f * warm + 0.0042f * raised - 0.0042f * cross, 0));
            joints[name].Joint.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, side * (14 * cross - 5 * warm) * Degree);
        }
    }

    void MoveMouth()
    {
        MouthShape shape = lips.Shape;
        Transform jaw = joints["jaw"].Joint;
        float angle = MathF.Max(2 * MathF.Asin(jaw.LocalRotation.X), shape.Open * JawOpens);
        jaw.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, angle);
        foreach (string name in corners)
        {
            float side = MathF.Sign(joints[name].Place.X), outwards = 0.0030f * shape.Wide - 0.0085f * shape.Pout - 0.0030f * shape.Open + 0.0028f * warm;
            Place(name, new Vector3(side * outwards, 0.0036f * warm - 0.0036f * cross - 0.0030f * shape.Open, 0.0040f * shape.Pout - 0.0015f * shape.Wide));
        }
        Place("upper lip", new Vector3(0, 0.0016f * shape.Open + 0.0022f * shape.Bite + 0.0010f * shape.Wide, 0.0042f * shape.Pout));
        Place("lower lip", new Vector3(0, 0.0024f * shape.Bite - 0.0008f * shape.Wide, 0.0042f * shape.Pout - 0.0030f * shape.Bite));
    }

    void Place(string name, Vector3 moved) => joints[name].Joint.LocalPosition = joints[name].Place + moved;

    /// <summary>To the right and down, from a joint's own direction.</summary>
    static Vector2 AnglesTo(Transform joint, Vector3 from, Vector3 to)
    {
        Vector3 way = joint.DirectionToLocal(to - from);
        return new Vector2(MathF.Atan2(way.X, way.Z), MathF.Atan2(-way.Y, new Vector2(way.X, way.Z).Length()));
    }

    static Quaternion Turn(Vector2 angles) => Quaternion.CreateFromYawPitchRoll(angles.X, angles.Y, 0);
}
