namespace Kestrum;

public sealed partial class NpcController
{
    // He goes over a moment before the car is there, or it would stop at him as at a post. Whoever parks that slowly may.
    const float Ahead = 0.15f, SlowestHit = 1.5f, HalfACarAcross = 1.2f, HalfACar = 2.6f, Near = 12;

    const float Lies = 2.2f, DustsHimselfOff = 3, WipesFace = 2, IsOffended = 1.3f, LongestRise = 4, Grudge = 12;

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
        if (MathF.Abs(then.X) < HalfACarAcross && MathF.Abs(then.Z) < HalfACar && Vector3.Dot(place, speed) > 0) FallFromCollision(car.Transform.Position);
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
    }
}
