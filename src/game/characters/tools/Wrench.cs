namespace Kestrum;

/// <summary>Turns bolts. While it does, it sits on the one it turns.</summary>
public sealed class Wrench : GenericHeldProp
{
    internal const float ToBoltSeconds = 0.15f;
    const float RotateDuration = 0.25f, RotateAngle = 20;

    /// <summary>From a bolt, in the picture.</summary>
    static readonly Vector3 toHand = new(0.97f, -0.15f, -0.15f);

    /// <summary>In meters, round the middle of its ring.</summary>
    const float HoleRadius = 0.0083f;

    Sequence? _wrenchTween;

    /// <summary>What turns, and how it lies in the picture and on a bolt.</summary>
    public Transform wrenchRotationObject = null!;

    /// <summary>One for each size of bolts, from small to large: nobody turns the screws of a lamp with what a wheel needs.</summary>
    public WrenchShape[] shapes = [];
    public Vector3 wrenchVirtualCamPos = new(0.12f, -0.1f, 0.35f), wrenchBoltPos, wrenchBoltRot;
    float angle;
    WrenchShape? taken;

    /// <summary>On the bolt that it turns, which goes round more often than any hand.</summary>
    Transform? seat;
    ScrewView? turned;

    /// <summary>Where a fist closes round it; up leads to the thumb.</summary>
    public Transform? Handle => taken?.handle;

    /// <summary>Each bolt has a wrench of its size.</summary>
    float fit = 1;

    public override void Throw()
    {
        StopTurning();
        base.Throw();
        Transform.LocalScale = Vector3.One;
    }

    public void BackToHand(Transform holdingPoint)
    {
        TakeFor(null);
        StopTurning();
        prop.PickUpAnimated(holdingPoint);
        Transform.LocalScale = Vector3.One;
    }

    public bool isTurning { get; private set; }

    /// <summary>How long the way to the moment to press is, in seconds, and how long that has been there; below 0 until then. While nobody presses, it comes again and again.</summary>
    public float TurnSeconds => IsOver ? Swing.Again : turnSeconds;
    public float SinceRound => IsOver ? (sinceRound - Swing.Late) % (Swing.Again + Swing.Late) - Swing.Again : sinceRound;

    bool IsOver => sinceRound > Swing.Late;
    float sinceRound => (float)(Stage.Clock.Seconds - roundAt);

    double roundAt;
    float turnSeconds;

    /// <summary>Without a part it is what hangs at the belt.</summary>
    public void TakeFor(CarPartWithScrews? part)
    {
        float size = 0;
        foreach (ScrewView screw in part?.Screws ?? []) size = MathF.Max(size, screw.Size);
        taken = Array.Find(shapes, shape => part != null && shape.alsoAt.Contains(part.PlaceID))
            ?? Array.Find(shapes, shape => size > 0 ? size <= shape.upTo : shape.isAtBelt) ?? shapes[^1];
        foreach (WrenchShape shape in shapes) shape.look.Active = shape == taken;
        // He first looks where the bolts are.
        (turnSeconds, roundAt) = (Swing.Again, Stage.Clock.Seconds + 2 * Swing.Again);
    }

    /// <summary>Each has its own.</summary>
    public SoundID? TurningSound => taken?.sound;

    /// <summary>Of what a usual bolt takes.</summary>
    public float Slowness => taken?.slowness ?? 1;

    /// <summary>How hard it stops, in degrees that the head of whoever holds it moves.</summary>
    public float Jolt => taken?.jolt ?? 0;

    /// <summary>Until it has turned, no other bolt can be taken.</summary>
    /// <param name="within">Seconds, when it must be off to the next one by then.</param>
    public void Turn(ScrewView screw, CarPartWithScrews part, float? within = null)
    {
        (float toBolt, float half) = (ToBoltSeconds, RotateDuration * screw.ShareOfTime);
        if (within is { } seconds) (toBolt, half) = (seconds / 3, seconds / 3);
        fit = FitOf(screw);
        // Bolts that come nearer to the eyes are smaller, and so is what sits on them.
        Transform.LocalScale *= fit * screw.Transform.WorldScale.X / Transform.WorldScale.X;
        prop.PlaceAnimated(SitOn(screw), wrenchBoltPos * fit, wrenchBoltRot, toBolt);
        part.SetScrewColliders(false);
        isTurning = true;
        turnSeconds = toBolt + 2 * half;
        roundAt = Stage.Clock.Seconds + turnSeconds;
        angle = 0;
        _wrenchTween?.Kill();
        _wrenchTween = Stage.Tweens.Sequence(Object).Pause(toBolt);
        float[] strokes = taken?.strokes ?? [RotateAngle, -RotateAngle];
        foreach (float stroke in strokes) _wrenchTween.Append(SwingTo(stroke, 2 * half / strokes.Length));
        _wrenchTween.With(Ease.InOutSine).OnEnd(() =>
        {
            isTurning = false;
            part.SetScrewColliders(true);
        });
    }

    /// <summary>Beside the bolts, in the picture.</summary>
    public void WaitBefore(Transform eyes, float seconds) => prop.PlaceAnimated(eyes, wrenchVirtualCamPos, taken?.waits ?? Vector3.Zero, seconds);

    /// <summary>With its handle to where he holds it.</summary>
    Transform SitOn(ScrewView screw)
    {
        Object.SetParent(null);
        if (seat == null || !seat.Object.IsAlive()) seat = screw.Object.Parent!.AddChild("below the wrench").Transform;
        else seat.Object.SetParent(screw.Object.Parent);
        turned = screw;
        seat.LocalScale = screw.Transform.LocalScale;
        Vector3 up = screw.Transform.Up, away = Vector3.Transform(toHand, Stage.Drawing.Camera!.Transform.Rotation);
        Vector3 back = Vector3.Normalize(up * Vector3.Dot(away, up) - away), right = Vector3.Cross(up, back);
        var axes = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, back.X, back.Y, back.Z, 0, 0, 0, 0, 1);
        seat.SetPose(screw.Transform.Position, Quaternion.CreateFromRotationMatrix(axes) * Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MiddleOfStrokes * MathF.PI / 180));
        return seat;
    }

    static float FitOf(ScrewView screw) => screw.HeadRadius > 0 ? screw.HeadRadius / HoleRadius : 1;

    float MiddleOfStrokes => taken is { strokes: { Length: > 0 } strokes } ? (MathF.Min(strokes.Min(), 0) + strokes.Max()) / 2 : 0;

    // Around the bolt that its jaw holds.
    Tween SwingTo(float to, float seconds) => Stage.Tweens.Change(this, () => angle, value =>
    {
        angle = value;
        if (turned.IsAlive()) seat!.LocalPosition = turned.Transform.LocalPosition;
        Quaternion turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180);
        Transform.SetLocalPose(Vector3.Transform(wrenchBoltPos * fit, turn), turn * Angles.ToRotation(wrenchBoltRot));
    }, to, seconds);

    void StopTurning()
    {
        isTurning = false;
        _wrenchTween?.Kill();
        Stage.Tweens.Kill(wrenchRotationObject.Object);
    }

    public void AnimateRotation(Action? onStart, Action? onComplete)
    {
        _wrenchTween?.Kill();
        onStart?.Invoke();
        Vector3 rest = Vector3.Zero;
        _wrenchTween = Stage.Tweens.Sequence(wrenchRotationObject.Object)
            .Append(wrenchRotationObject.TurnLocallyTo(rest with { Y = RotateAngle }, RotateDuration))
            .Append(wrenchRotationObject.TurnLocallyTo(rest with { Y = -RotateAngle }, RotateDuration))
            .Append(wrenchRotationObject.TurnLocallyTo(rest, RotateDuration / 10));
        _wrenchTween.With(Ease.InOutSine).OnEnd(() => onComplete?.Invoke());
    }
}

/// <summary>One of the tools that the player takes for one: what it looks like, and how it is moved.</summary>
[Authored]
public sealed class WrenchShape
{
    public SceneObject look = null!;
    public Transform? handle;

    /// <summary>How it lies in the picture before the first bolt: out to the right, where it hides none.</summary>
    public Vector3 waits;

    /// <summary>In millimetres across the head of a bolt.</summary>
    public float upTo;
    public bool isAtBelt;

    /// <summary>Places of parts where a longer one would find no room.</summary>
    public List<string> alsoAt = [];

    /// <summary>In degrees, one after the other: there and back with a spanner, round and round with a driver.</summary>
    public float[] strokes = [];

    /// <summary>Small screws spin in, and a wheel's nuts want his whole weight: of the time for a usual bolt, and in degrees when it is tight.</summary>
    public float slowness = 1, jolt;
    public SoundID? sound;
}
