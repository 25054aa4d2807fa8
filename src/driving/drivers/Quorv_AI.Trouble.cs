namespace Kestrum;

/// <summary>What he does when he does not get on.</summary>
public sealed partial class Quorv_AI
{
    const float Stands = 1.2f, UntilStuck = 1.6f, BacksFor = 1.7f; // m/s, seconds
    const float UntilLost = 6, Tipped = 0.5f, OffRoad = 7, GetsOn = 8; // seconds, the last two in metres

    float stood, backing, lostFor, tried, triedFrom;

    /// <summary>He will not get back by himself; whoever holds the race puts him on the road.</summary>
    public bool IsLost => lostFor > UntilLost || tried > 1.5f * UntilLost;

    public void IsFound()
    {
        lostFor = tried = stood = backing = wheel = drifted = moving = seen = 0;
        aside = goal = me.Aside;
    }

    bool GetUnstuck(float seconds)
    {
        float off = MathF.Max(me.Aside - line.RightRoom(me.Along), -me.Aside - line.LeftRoom(me.Along));
        if (rollsOut) return false;
        bool isBad = car.Transform.Up.Y < Tipped || off > OffRoad || MathF.Abs(car.speed) < Stands * 3.6f;
        lostFor = isBad ? lostFor + seconds : 0;
        // To and fro before a wall he moves, too.
        tried += seconds;
        if (MathF.Abs(line.Ahead(triedFrom, me.Along)) > GetsOn) (tried, triedFrom) = (0, me.Along);
        if (backing > 0)
        {
            backing -= seconds;
            float way = car.Transform.DirectionToLocal(line.Place(me.Along + 10, 0) - car.Transform.Position).X;
            (wishes.throttleInput, wishes.brakeInput, wishes.steerInput) = (0, 1, -MathF.Sign(way) * 0.8f);
            return true;
        }
        stood = MathF.Abs(car.speed) < Stands * 3.6f ? stood + seconds : 0;
        if (stood > UntilStuck) (stood, backing) = (0, BacksFor);
        return false;
    }
}
