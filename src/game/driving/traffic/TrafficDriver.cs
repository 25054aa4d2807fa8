namespace Kestrum;

/// <summary>
/// Somebody of the town at the wheel: he keeps his lane and his distance, stops at lights, lets people in who have waited long
/// enough, and drives round what does not move. He only wishes; who carries it out is another matter.
/// </summary>
/// <param name="way">1 along the line of the road, -1 against it.</param>
public sealed class TrafficDriver(TrafficRoad road, RoadUser me, int way, float limit)
{
    const float Sight = 75, Gap = 2.2f, GapToPass = 8, RoomToReturn = 22, RoomBehind = 1.5f, GetsOn = 12, SeesItParked = 30; // metres
    const float Brakes = 2.4f, HardBrakes = 5, InBends = 2.1f, Gas = 1.7f; // m/s²
    const float Sideways = 0.4f; // of the way he makes
    const float Headway = 1.15f; // seconds
    const float OnOtherSide = 0.3f; // metres
    const float EnoughRoom = 2.4f, Underway = 1.6f; // so that he backs up once, and not every other moment: wheels take a while to turn
    const float OffLane = 0.9f, UntilRetreat = 9, RetreatsFor = 9; // metres, seconds
    const float Beside = 0.6f, InLane = 0.15f;
    const float RoomAtLeisure = 0.4f, RoomAtLast = 0.04f, RoomForPeople = 0.9f, FromKerb = 0.25f, Verge = 1.1f;
    const float Stands = 0.6f, PassesAt = 5, SwingsOut = 2, Backs = -1.2f, Crawls = 0.9f; // m/s
    const float Careful = 4.5f, Crossing = 16; // m/s, metres
    const float UntilHorn = 3, HornAgain = 9, UntilPassing = 6, UntilVerge = 14, UntilSqueezing = 16;
    const float HornFaceToFace = 0.7f, PassingFaceToFace = 1.5f;
    const float SeesHimWait = 45, StopsBefore = 8, Kindness = 12, KindAgain = 50, LongEnough = 1.5f;

    RoadUser? passed;
    bool backsUp;
    float passedAside, retreats, stuckAt, stood, horn, hisWait, kind, sinceKind = KindAgain;

    public RoadUser Me => me;
    public int Way => way;

    /// <summary>Metres a second.</summary>
    public float Speed { get; private set; }

    /// <summary>Where on the road he wants to drive, to the right of its middle.</summary>
    public float Side { get; private set; } = road.Lane * way;

    /// <summary>Seconds since he got on, without a light to wait for.</summary>
    public float StillFor { get; private set; }

    /// <summary>Seconds since he last made some way, however much he has shunted about; without lights to wait for.</summary>
    public float StuckFor { get; private set; }
    public bool Honks => horn is > 0 and < 0.5f;
    public bool Flashes => kind is > 0.3f and < 0.55f or > 0.8f and < 1.05f;

    /// <summary>-1 left, 1 right.</summary>
    public int Signals => passed == null ? 0 : (Side - me.Aside) * way < -0.3f ? -1 : (Side - me.Aside) * way > 0.3f ? 1 : 0;
    public bool IsPassing => passed != null || MathF.Abs(Side - road.Lane * way) > InLane;

    public void Think(float seconds)
    {
        Speed = MathF.Min(passed == null ? limit : PassesAt, SpeedInBends());
        RoadUser? inWay = FindWhoIsAhead();
        bool waits = StopAtLights() | LetIn(seconds);
        bool isStuck = inWay is { WaitsItsTurn: false } && !waits && MathF.Abs(me.Speed) < Stands && MathF.Abs(inWay.Speed) < Stands;
        // Until he is back in his lane, whatever became of what he drove round.
        me.OnWrongSide = passed != null || road.Lane - me.Aside * way > OffLane ? way : 0;
        // The first one finds a way round; the others follow him.
        me.WaitsItsTurn = waits || passed != null || inWay != null && MathF.Abs(me.Speed) < Stands;
        stood = isStuck ? stood + seconds : 0;
        StillFor = MathF.Abs(me.Speed) < Stands && !waits ? StillFor + seconds : 0;
        CountProgress(waits, seconds);
        // Of two who wait for each other like this, neither ever gets on.
        bool isFaced = inWay?.Faces == -way;
        Honk(inWay, isFaced ? HornFaceToFace : UntilHorn, seconds);
        Retreat(seconds);
        if (passed != null) KeepPassing();
        else if (!(stood > (isFaced ? PassingFaceToFace : UntilPassing) || IsParkedSoon(inWay)) || !TryPassing(inWay!)) ReturnToLane();
    }

    /// <summary>Moves him as he wishes, without engine and springs.</summary>
    public void Glide(float seconds)
    {
        float own = me.Speed * way;
        own = own < Speed ? MathF.Min(own + Gas * seconds, Speed) : MathF.Max(own - HardBrakes * seconds, Speed);
        me.Speed = own * way;
        me.Along = (me.Along + me.Speed * seconds + road.Line.Length) % road.Line.Length;
        me.Aside = Smooth.Towards(me.Aside, Side, MathF.Abs(own) * Sideways * seconds);
    }

    /// <summary>Whatever he was about to do.</summary>
    public void BeginAnew()
    {
        retreats = StuckFor = 0;
        (passed, stood, StillFor, horn, hisWait, kind, sinceKind, Side) = (null, 0, 0, 0, 0, 0, KindAgain, road.Lane * way);
        (me.WaitsItsTurn, me.OnWrongSide) = (false, 0);
    }

    bool IsParkedSoon(RoadUser? other) => other is { IsParked: true } && MathF.Abs(other.Speed) < Stands && Ahead(other.Along) < SeesItParked;

    void CountProgress(bool waits, float seconds)
    {
        if (!waits) StuckFor += seconds;
        if (MathF.Abs(road.Line.Ahead(stuckAt, me.Along)) > GetsOn) (stuckAt, StuckFor) = (me.Along, 0);
    }

    /// <summary>Between two cars; less of it for who has stood long enough.</summary>
    float Room => StillFor > UntilSqueezing ? RoomAtLast : RoomAtLeisure;

    float Ahead(float along) => road.Line.Ahead(me.Along, along) * way;

    float SpeedInBends()
    {
        float least = limit;
        for (int i = 0; i < 5; i++)
        {
            float far = i * 11, bend = MathF.Abs(road.Line.Bend(me.Along + far * way));
            if (bend > 0.002f) least = MathF.Min(least, MathF.Sqrt(InBends / bend + 2 * Brakes * far));
        }
        return least;
    }

    RoadUser? FindWhoIsAhead()
    {
        RoadUser? nearest = null;
        me.NeedsRoom = false;
        foreach (RoadUser other in road.Users)
        {
            if (other == me || other.IsAway) continue;
            float ahead = Ahead(other.Along);
            if (ahead is <= 0 or > Sight || !IsInWay(other, me.Aside) && !IsInWay(other, Side)) continue;
            float free = ahead - me.HalfLength - other.HalfLength, his = other.Speed * way;
            if (other == passed || !IsInWay(other, Side) && MathF.Abs(his) < Stands)
            {
                SwingOut(other, free);
                continue;
            }
            free -= other.OnWrongSide == -way ? RoomToReturn : other.WaitsItsTurn || his > Stands ? Gap : GapToPass;
            // Who comes towards him will be here sooner than the gap tells.
            float speed = his < -1 ? free < 12 ? 0 : MathF.Sqrt(Brakes * free)
                : MathF.Min(MathF.Sqrt(his * MathF.Max(his, 0) + 2 * Brakes * MathF.Max(free, 0)), MathF.Max(free, 0) / Headway);
            if (speed >= Speed) continue;
            (Speed, nearest) = (speed, other);
        }
        if (nearest is { NeedsRoom: true } && Ahead(nearest.Along) - me.HalfLength - nearest.HalfLength < GapToPass) BackUp();
        return nearest;
    }

    /// <summary>Slowly until he is beside the other's tail; who stands too close behind it backs up first.</summary>
    void SwingOut(RoadUser other, float free)
    {
        // All the way over to where he wants to pass, which may be past its middle.
        float hand = Side < other.Aside ? -1 : 1, aside = other.HalfWidth + me.HalfWidth + RoomAtLeisure + (other.Aside - me.Aside) * hand;
        bool isBesideIt = free < 0 && aside < RoomAtLeisure; // closer than he likes, but past its corner
        bool fits = aside <= 0.05f || isBesideIt || !IsInWay(other, me.Aside) || free > aside / Sideways + (backsUp ? EnoughRoom : me.Speed * way > Stands ? -Underway : 0);
        backsUp = !fits;
        if (fits) Speed = MathF.Min(Speed, MathF.Sqrt(SwingsOut * SwingsOut + 2 * Brakes * MathF.Max(free - aside / Sideways, 0)));
        else BackUp();
    }

    void BackUp()
    {
        bool isFree = IsFreeBehind();
        Speed = MathF.Min(Speed, isFree ? Backs : me.IsBlockedBehind ? Crawls : 0);
        me.NeedsRoom = !isFree;
    }

    bool IsFreeBehind()
    {
        if (me.IsBlockedBehind) return false;
        foreach (RoadUser other in road.Users)
            if (other != me && !other.IsAway && Ahead(other.Along) < 0 && Ahead(other.Along) > -me.HalfLength - other.HalfLength - RoomBehind && IsInWay(other, me.Aside))
                return false;
        return true;
    }

    bool IsInWay(RoadUser other, float side) => MathF.Abs(other.Aside - side) < other.HalfWidth + me.HalfWidth + (other.IsOnFoot ? RoomForPeople : Room);

    bool StopAtLights()
    {
        foreach (TrafficSignal signal in road.Signals)
        {
            if (signal.Way != way || signal.Light == ETrafficLight.Green) continue;
            float left = Ahead(signal.Along) - me.HalfLength, speed = me.Speed * way;
            if (signal.Light == ETrafficLight.Dark)
            {
                FeelHisWay(left);
                continue;
            }
            if (left is < -1.5f or > Sight) continue;
            if (signal.Light == ETrafficLight.Yellow && speed * speed / (2 * HardBrakes) > left) continue;
            Speed = MathF.Min(Speed, left < 0.3f ? 0 : MathF.Min(MathF.Sqrt(2 * Brakes * left), left / Headway + 0.3f));
            if (left < 12) return true;
        }
        return false;
    }

    /// <summary>Nobody tells him whose turn it is: he crosses slowly, and whoever waits there may go first.</summary>
    void FeelHisWay(float left)
    {
        if (left is < -Crossing or > Sight) return;
        Speed = MathF.Min(Speed, MathF.Sqrt(Careful * Careful + 2 * Brakes * MathF.Max(left, 0)));
        sinceKind = MathF.Max(sinceKind, KindAgain);
    }

    /// <summary>For the one who has been waiting beside the road, and only once in a while.</summary>
    bool LetIn(float seconds)
    {
        sinceKind += seconds;
        foreach (RoadUser other in road.Users)
        {
            if (!other.WantsIn || other.IsAway) continue;
            float left = Ahead(other.Along) - me.HalfLength - StopsBefore;
            if (left is < -3 or > SeesHimWait) continue;
            hisWait += seconds;
            if (kind <= 0 && (sinceKind < KindAgain || hisWait < LongEnough || left < me.Speed * me.Speed / (2 * HardBrakes))) continue;
            kind += seconds;
            if (kind > Kindness) break;
            Speed = MathF.Min(Speed, left < 0.5f ? 0 : MathF.Sqrt(2 * Brakes * left));
            return true;
        }
        if (kind > 0) (kind, hisWait, sinceKind) = (0, 0, 0);
        return false;
    }

    void Honk(RoadUser? inWay, float patience, float seconds)
    {
        bool isRude = inWay is { IsOnFoot: false } && inWay.Speed * way < -2;
        if (stood > patience || isRude || horn > 0) horn += seconds;
        if (horn > HornAgain || horn > 1 && stood == 0 && !isRude) horn = 0;
    }

    bool TryPassing(RoadUser who)
    {
        float need = who.HalfWidth + me.HalfWidth + (who.IsOnFoot ? RoomForPeople : RoomAtLeisure) + 0.05f;
        // On the left, as one learns it; on the right where he blocks the other lane.
        foreach (int hand in who.Aside * way < -OnOtherSide ? (ReadOnlySpan<int>)[1, -1] : [-1, 1])
        {
            float side = who.Aside + need * hand * way;
            if (!IsOnRoad(side) || !IsFree(side, who)) continue;
            (passed, passedAside, Side) = (who, who.Aside, side);
            return true;
        }
        return false;
    }

    /// <summary>Who has waited long enough has two wheels beside it.</summary>
    bool IsOnRoad(float side)
    {
        float edge = stood > UntilVerge ? Verge : -FromKerb;
        return side + me.HalfWidth - edge < road.Line.RightRoom(me.Along) && side - me.HalfWidth + edge > -road.Line.LeftRoom(me.Along);
    }

    bool IsFree(float side, RoadUser who)
    {
        float far = Ahead(who.Along) + who.HalfLength + 10;
        foreach (RoadUser other in road.Users)
        {
            if (other == me || other == who || other.IsAway || !IsInWay(other, side)) continue;
            float ahead = Ahead(other.Along), comes = MathF.Max(-other.Speed * way, 0);
            if (ahead < 0 ? ahead > -12 && other.Speed * way > Stands : ahead < far + comes * far / PassesAt * 1.6f) return false;
        }
        return true;
    }

    void KeepPassing()
    {
        float ahead = Ahead(passed!.Along);
        bool isBehind = ahead < -me.HalfLength - passed.HalfLength - 1.5f, drivesOn = passed.Speed * way > 2 && ahead > me.HalfLength + passed.HalfLength;
        bool hasMoved = MathF.Abs(passed.Aside - passedAside) > 0.5f;
        if (passed.IsAway || isBehind || drivesOn || hasMoved || ahead > Sight) passed = null;
    }

    /// <summary>Who has come to a halt on the wrong side, before others who cannot let him past, goes back to where he came from.</summary>
    void Retreat(float seconds)
    {
        if (MathF.Abs(me.Aside - road.Lane * way) < OffLane)
        {
            retreats = 0;
            return;
        }
        // Of two who meet, one is the first to see it.
        if (StillFor > UntilRetreat * (way > 0 ? 1 : 1.6f)) (retreats, passed) = (RetreatsFor, null);
        if (retreats <= 0) return;
        retreats -= seconds;
        BackUp();
    }

    /// <summary>Not into somebody who stands beside him.</summary>
    void ReturnToLane()
    {
        float lane = road.Lane * way;
        if (Side == lane && MathF.Abs(me.Aside - lane) < InLane) return;
        foreach (RoadUser other in road.Users)
            if (other != me && !other.IsAway && MathF.Abs(Ahead(other.Along)) < me.HalfLength + other.HalfLength + Beside && IsInWay(other, lane) && (other.Aside - me.Aside) * (lane - me.Aside) > 0)
            {
                Side = me.Aside;
                return;
            }
        Side = lane;
    }
}
