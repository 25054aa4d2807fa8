namespace Kestrum;

/// <summary>How fast he may be.</summary>
public sealed partial class Quorv_AI
{
    const float Leisure = 16, RunOut = 32; // m/s, metres; whoever comes next needs room behind the finish too
    const float BestDay = 1; // of what a practised driver gets out of the car
    const float TooFast = 1.1f, TooCareful = 0.86f, GearMissedFor = 0.8f; // seconds
    const float Settles = 20, Nervous = 2, PressedBy = 16, UntilBend = 20; // seconds, mistakes more in a minute, metres, seconds
    const float Overshoots = 1.18f, Gathers = 0.78f, GathersFor = 1.6f; // of what a bend allows; the last one in seconds
    const float RoomToErr = 2.4f, CarriedBy = 2.5f; // metres
    const float Bends = 0.003f, CarriedOut = 0.9f;

    BendSpeeds speeds = null!;
    float mistake = 1, untilMistake, untilBetter, missesGear;

    /// <summary>Metres beside the line, while he is wide in a bend.</summary>
    float carried;

    Quorv_AIBrakeZone? brakeZone;

    /// <summary>In m/s.</summary>
    float SpeedOfPlace => brakeZone.IsAlive() ? brakeZone.targetSpeed / 3.6f : float.MaxValue;

    float SpeedForBends => speeds.At(me.Along, aside, MathF.Max(me.Speed, 0), braking, mistake * MathF.Min(effort * inBends, best), reaction);

    /// <summary>In m/s.</summary>
    float SpeedBehindFinish
    {
        get
        {
            if (line.IsClosed && !parks) return Leisure;
            float free = parks ? line.Ahead(me.Along, parksAt) : line.Length + RunOut - me.Along;
            float most = MathF.Sqrt(2 * GentleBrakes * MathF.Max(free, 0));
            return parks ? Math.Clamp(most, IsStillOnRoad(free) ? DrawsIn : 0, SpeedInRow()) : most;
        }
    }

    public void EnteredBrakeZone(Quorv_AIBrakeZone zone) => brakeZone = zone;
    public void ExitedBrakeZone() => brakeZone = null;

    /// <summary>In m/s.</summary>
    float ChooseSpeed(float seconds)
    {
        Err(seconds);
        Learn();
        float wished = SpeedForBends;
        if (rollsOut) wished = MathF.Min(wished, SpeedBehindFinish);
        return MathF.Min(wished * Courtesy(seconds), MathF.Min(MathF.Min(SpeedBehind(), SpeedBeforeThings()), SpeedOfPlace));
    }

    /// <summary>People are not exact: now and then somebody is a little too fast or too careful, or looks for a gear.</summary>
    void Err(float seconds)
    {
        untilBetter -= seconds;
        bool isPressed = IsPressed;
        untilMistake -= isPressed ? seconds * (1 + Nervous / habits.mistakes) : seconds;
        missesGear -= seconds;
        if (mistake == Overshoots && MathF.Abs(line.Bend(me.Along)) > Corner) (mistake, untilBetter) = (Gathers, GathersFor);
        if (untilBetter <= 0) (mistake, carried) = (1, 0);
        if (untilMistake > 0 || untilBetter > 0 || habits.mistakes <= 0) return;
        int inside = isPressed ? InsideOfNext() : 0;
        bool overshoots = inside != 0 && RoomOutside(inside) > RoomToErr;
        if (isPressed && !overshoots && untilMistake > -UntilBend) return;
        untilMistake = UntilNextMistake();
        if (overshoots)
        {
            // Whoever only has eyes for his mirror brakes too late, and leaves the inside to the one behind him.
            (mistake, carried, untilBetter) = (Overshoots, -inside * CarriedBy, UntilBend);
            return;
        }
        untilBetter = 2 + 2 * chance.NextSingle();
        switch (isPressed ? 2 : chance.Next(3))
        {
            case 0: mistake = TooFast; break;
            case 1: mistake = TooCareful; break;
            default: missesGear = GearMissedFor; break;
        }
    }

    float UntilNextMistake() => 60 / habits.mistakes * (0.5f + chance.NextSingle());

    /// <summary>Somebody fills his mirror.</summary>
    bool IsPressed
    {
        get
        {
            foreach (CarsOnLine.Place other in road.Cars)
                if (other != me && line.Ahead(other.Along, me.Along) is > CarLength / 2 and < PressedBy && me.Speed > Slow)
                    return true;
            return false;
        }
    }

    /// <summary>In the next corner.</summary>
    float RoomOutside(int inside)
    {
        float far = me.Speed * me.Speed / (2 * BendSpeeds.FirmBrakes) + Before, least = float.MaxValue;
        for (float ahead = 0; ahead < far; ahead += CarLength)
            if (MathF.Abs(line.Bend(me.Along + ahead)) > Corner)
                least = MathF.Min(least, inside > 0 ? line.LeftRoom(me.Along + ahead) : line.RightRoom(me.Along + ahead));
        return least;
    }

    void Learn()
    {
        if (!isAlone) return;
        float bend = line.Bend(me.Along), outwards = (me.Aside - aside) * -MathF.Sign(bend);
        if (MathF.Abs(bend) > Bends && outwards > CarriedOut) speeds.BeCareful(me.Along, outwards);
    }
}
