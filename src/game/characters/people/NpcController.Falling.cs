namespace Kestrum;

public sealed partial class NpcController
{
    // He jumps a moment before the car is there, or it would stop at him as at a post. Whoever parks that slowly may.
    const float Ahead = 0.3f, SlowestHit = 1.5f, HalfACarAcross = 1.2f, HalfACar = 2.6f, Near = 12;

    const float Lies = 2.2f, DustsHimselfOff = 3, WipesFace = 2, IsOffended = 1.3f, LongestRise = 4, Grudge = 12;

    /// <summary>In meters and seconds: from the middle of the car to his feet, so that he lies beside its wheels and not under them.</summary>
    const float ClearOfCar = 1.35f, LeapSeconds = 0.3f, BodyLength = 1.2f, LooksAgain = 1;

    /// <summary>Where he stood, and how he was turned, before he had to jump.</summary>
    (Vector3 Place, Vector3 Look)? home;

    /// <summary>Only for the way back there. Who walks about has a head of his own for it.</summary>
    MovementAgent? wayBack;

    double lastSnowball = double.NegativeInfinity, lastShower = double.NegativeInfinity;
    Routine? falling;

    /// <summary>Whoever works has no time for it.</summary>
    bool CanBeHit => npcState.Flags is { FellOnGround: false, IsInCar: false, IsWorking: false };

    /// <summary>The first one is wiped off. Another one soon after goes too far.</summary>
    public void HitBySnowball(Vector3 from)
    {
        if (!CanBeHit) return;
        bool isAgain = Stage.Clock.Seconds - lastSnowball < Grudge;
        lastSnowball = Stage.Clock.Seconds;
        if (isAgain)
        {
            FallFromCollision(from, EOccasion.Snow);
            return;
        }
        falling?.Stop();
        falling = StartRoutine(WipeFace(() => Remark(EOccasion.Snow)));
    }

    public override void GetWet(Vector3 place)
    {
        if (!CanBeHit || Stage.Clock.Seconds - lastShower < Grudge) return;
        lastShower = Stage.Clock.Seconds;
        falling?.Stop();
        falling = StartRoutine(WipeFace(() => Remark("hosed_down")));
    }

    /// <summary>Away from what hit him. He gets up again, dusts himself off, and has an opinion.</summary>
    public void FallFromCollision(Vector3 otherPos, EOccasion occasion = EOccasion.Fall)
    {
        if (!CanBeHit) return;
        npcState.Flags.FellOnGround = true;
        SetWeightless(true);
        bool isFromBehind = Vector3.Dot(Transform.Position - otherPos, Transform.Forward) > 0;
        falling?.Stop();
        falling = StartRoutine(FallAndRise(isFromBehind ? "Front" : "Back", occasion));
    }

    void WatchOutFor(CarView car)
    {
        if (Vector3.DistanceSquared(car.Transform.Position, Transform.Position) > Near * Near || car.Rb.Velocity.LengthSquared() < SlowestHit * SlowestHit) return;
        Vector3 place = car.Transform.PointToLocal(Transform.Position), speed = car.Transform.DirectionToLocal(car.Rb.Velocity), then = place - speed * Ahead;
        if (!CanBeHit || !(MathF.Abs(then.X) < HalfACarAcross && MathF.Abs(then.Z) < HalfACar && Vector3.Dot(place, speed) > 0)) return;
        Vector3 right = Vector3.Normalize(car.Transform.Right.XZPlane());
        (Vector3 nearer, Vector3 farther) = (right * (ClearOfCar - place.X), right * (-ClearOfCar - place.X));
        if (place.X < 0) (nearer, farther) = (farther, nearer);
        Vector3 leap = HasRoomFor(nearer) || !HasRoomFor(farther) ? nearer : farther;
        FallFromCollision(Transform.Position - leap);
        StartRoutine(Leap(leap));
    }

    bool HasRoomFor(Vector3 leap) =>
        !Stage.Physics.Ray(Transform.Position + Chest * Vector3.UnitY, leap, leap.Length() + BodyLength, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: Object), out _);

    /// <summary>Out of the car's way, and with his head farther from it than his feet.</summary>
    IEnumerator<Wait> Leap(Vector3 aside)
    {
        Vector3 from = Transform.Position, to = from + aside;
        home ??= (from, Transform.Forward);
        Transform.Rotation = (Vector3.Dot(aside, Transform.Forward) > 0 ? aside : -aside).LookRotation();
        if (Stage.Physics.Ray(to + Chest * Vector3.UnitY, -Vector3.UnitY, 2 * Chest, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: Object), out Hit floor)) to = floor.Point;
        for (float share = 0; share < 1; share += Stage.Clock.FrameSeconds / LeapSeconds)
        {
            Transform.Position = Vector3.Lerp(from, to, Ease.OutSine.At(share));
            yield return Wait.Frame;
        }
        Transform.Position = to;
    }

    IEnumerator<Wait> GoBack((Vector3 Place, Vector3 Look) stood)
    {
        if (wayBack != null || Object.Get<MovementAgent>() == null)
        {
            wayBack ??= Object.Add<MovementAgent>();
            while (world.mainCarView is { } car && Vector3.DistanceSquared(car.Transform.Position, stood.Place) < HalfACar * HalfACar) yield return Wait.Seconds(LooksAgain);
            while (wayBack.TryMoveToApproachPoint(stood.Place, stood.Look)) yield return Wait.Frame;
        }
        home = null;
    }

    IEnumerator<Wait> FallAndRise(string side, EOccasion occasion)
    {
        AnimateLooped("");
        Moves.Play($"Fall {side}");
        yield return Wait.Seconds(Lies);
        Moves.Play($"Stand Up {side}");
        bool stands = false;
        void Hear(string what) => stands |= what == "stood";
        Moves.Happened += Hear;
        for (float waited = 0; !stands && waited < LongestRise; waited += Stage.Clock.FrameSeconds) yield return Wait.Frame;
        Moves.Happened -= Hear;
        AnimEvent_StandUp();
        Remark(occasion);
        yield return Wait.Seconds(DustsHimselfOff);
        if (home is { } stood) yield return Wait.For(GoBack(stood));
        ExitPrevAnimation();
    }

    void AnimEvent_StandUp()
    {
        npcState.Flags.FellOnGround = false;
        SetWeightless(false);
    }

    IEnumerator<Wait> WipeFace(Action say)
    {
        AnimateLooped("");
        Moves.Play("SnowBallHit");
        yield return Wait.Seconds(WipesFace);
        say();
        yield return Wait.Seconds(IsOffended);
        ExitPrevAnimation();
    }

    protected override void OnDisabled()
    {
        // His routines end here, so nobody else would help him up.
        if (npcState.Flags.FellOnGround) AnimEvent_StandUp();
        if (home is { } stood) Transform.SetPose(stood.Place, stood.Look.LookRotation());
        home = null;
    }
}
