namespace Kestrum;

/// <summary>What he does when he does not get on.</summary>
public sealed partial class Quorv_AI
{
    public const float UntilLost = 6; // seconds
    const float Stands = 1.2f, Slides = 7; // m/s
    const float Turned = 60 / Degrees, Back = 130 / Degrees, Straight = 25 / Degrees;
    const float SwingsBy = 1.3f; // radians a second
    const float TurnsBy = 2.2f, Gas = 0.6f, FullBrakes = 0.7f; // radians a second, of the pedals: with more it would shift into reverse
    const float Creeps = 16; // km/h
    const float Held = 0.4f, HeldFor = 0.35f; // of that turning, seconds
    const float UntilStuck = 0.6f, WaitsFor = 3, UntilPushes = 1.5f, BacksFor = 1.5f, Close = 1.2f, Bumper = 0.4f; // seconds, the last two in metres
    const float Tipped = 0.5f, OffRoad = 7, GetsOn = 8; // the last two in metres

    float stood, backing, lostFor, tried, triedFrom, heldFor;
    int turning;
    bool turnsBack;

    /// <summary>Seconds for which he has not got on by himself.</summary>
    public float LostFor => MathF.Max(lostFor, tried / 1.5f);

    /// <summary>He will not get back by himself; whoever holds the race puts him on the road.</summary>
    public bool IsLost => LostFor > UntilLost;

    public void IsFound()
    {
        lostFor = tried = stood = backing = wheel = drifted = moving = seen = turning = 0;
        aside = goal = me.Aside;
    }

    bool GetUnstuck(float seconds)
    {
        if (rollsOut) return false;
        float off = MathF.Max(me.Aside - line.RightRoom(me.Along), -me.Aside - line.LeftRoom(me.Along));
        bool isBad = car.Transform.Up.Y < Tipped || off > OffRoad || MathF.Abs(car.speed) < Stands * 3.6f;
        lostFor = isBad ? lostFor + seconds : 0;
        // To and fro before a wall he moves, too.
        tried += seconds;
        if (MathF.Abs(line.Ahead(triedFrom, me.Along)) > GetsOn) (tried, triedFrom) = (0, me.Along);
        return TurnRound(seconds) || BackOut(seconds);
    }

    /// <summary>Whoever was turned round turns on the spot, on the gas and with his tail out, and not into those behind him.</summary>
    bool TurnRound(float seconds)
    {
        float right = RightOf(line.Forward(me.Along));
        if (MathF.Abs(right) < (turning == 0 ? Turned : Straight))
        {
            if (turning != 0) (turning, wheel, drifted, aside, goal) = (0, 0, 0, me.Aside, me.Aside);
            return false;
        }
        if (turning == 0) (turning, turnsBack, heldFor, backing) = (SideToTurn(right), false, 0, 0);
        if (car.RB.Velocity.LengthSquared() > Slides * Slides)
        {
            (wishes.throttleInput, wishes.brakeInput, wishes.steerInput) = (0, FullBrakes, 0);
            return true;
        }
        heldFor = car.RB.TurningVelocity.Y * turning < Held * TurnsBy ? heldFor + seconds : 0;
        if (heldFor > HeldFor) (turnsBack, heldFor) = (!turnsBack, 0);
        (wishes.throttleInput, wishes.brakeInput, wishes.steerInput) = turnsBack ? (0, car.speed > -Creeps ? 1 : 0, -turning) : (car.speed < Creeps ? Gas : 0, 0, turning);
        Swing(turning * MathF.Abs(right), TurnsBy, seconds);
        return true;
    }

    /// <summary>The short way round; whoever looks back swings his nose through the wider half of the road.</summary>
    int SideToTurn(float right) =>
        MathF.Abs(right) < Back ? MathF.Sign(right) : me.Aside + line.LeftRoom(me.Along) > line.RightRoom(me.Along) - me.Aside ? 1 : -1;

    /// <summary>Only before something that stands: whoever is about to drive on needs no room behind him.</summary>
    bool BackOut(float seconds)
    {
        if (backing > 0)
        {
            backing = Free(1) > RoomToTurn ? 0 : backing - seconds;
            float right = RightOf(WayRound);
            (wishes.throttleInput, wishes.brakeInput, wishes.steerInput) = (0, Free(-1) < Bumper ? 0 : 1, -MathF.Sign(right) * 0.8f);
            Swing(right, SwingsBy, seconds);
            return true;
        }
        stood = MathF.Abs(car.speed) < Stands * 3.6f ? stood + seconds : 0;
        if (stood > WaitsFor || stood > UntilStuck && (goesRound || Free(1) < Close)) (stood, backing) = (0, BacksFor);
        return false;
    }

    /// <summary>Past whoever stands before him.</summary>
    Vector3 WayRound => line.Place(me.Along + CarLength, goal) - car.Transform.Position;

    float RightOf(Vector3 way)
    {
        Vector3 seen = car.Transform.DirectionToLocal(way);
        return MathF.Atan2(seen.X, seen.Z);
    }

    /// <summary>On the gas and with his tail out: in a jam nobody has the room to turn as one does when parking.</summary>
    void Swing(float right, float most, float seconds)
    {
        if (!car.IsGrounded()) return;
        Vector3 spinning = car.RB.TurningVelocity;
        car.RB.TurningVelocity = spinning with { Y = Smooth.Ease(spinning.Y, Math.Clamp(3 * right, -most, most), 20, seconds) };
    }

    /// <summary>Metres before his bumper, or behind the other one with -1.</summary>
    float Free(int way)
    {
        Vector3 from = car.Transform.Position + BallHigh * car.Transform.Up;
        const float far = RoomToTurn + CarLength / 2;
        return Stage.Physics.SphereCast(from, BallRadius, way * car.Transform.Forward, far, solid with { Except = car.Object }, out Hit hit) && MathF.Abs(hit.Normal.Y) < Sloping ? hit.Distance + BallRadius - CarLength / 2 : float.MaxValue;
    }
}
