namespace Kestrum;

/// <summary>Where on the road he drives: on the line when he is alone, else where the others are not.</summary>
public sealed partial class Quorv_AI
{
    const int StepsBetweenThoughts = 5;
    const float Beside = 5.6f, FurthestBehind = 11, Horizon = 3.2f; // metres, metres, seconds
    const float FromKerb = 0.45f, BetweenSides = 0.7f;
    const float QuickestMove = 2.4f, SlowMove = 1, Slow = 7; // m/s
    const float LetsGo = 0.96f, LongestBeside = 3; // seconds
    const float GentleBrakes = 5; // m/s²
    const float Corner = 1 / 60f, Before = 45, Covers = 1.7f; // one over metres, metres
    const float Threat = 0.6f, ThreatBehind = 26; // m/s, metres
    const float RoomToTurn = 3, GoesRound = 3; // metres, m/s

    float aside, goal, moving, besideFor;
    int untilThought;
    bool goesRound;

    /// <summary>Nobody was near enough to push him, or to make him drive elsewhere.</summary>
    bool isAlone = true;

    void ChooseSide(float seconds)
    {
        if (--untilThought <= 0)
        {
            untilThought = StepsBetweenThoughts;
            LookOut();
            goal = Think();
            Signal();
        }
        float quickest = me.Speed < Stands ? QuickestMove : me.Speed < Slow ? SlowMove : Math.Clamp(me.Speed * 0.14f, SlowMove, QuickestMove);
        float wished = Math.Clamp((goal - aside) * 1.6f, -quickest, quickest);
        moving = Smooth.Towards(moving, wished, 4 * seconds);
        aside += moving * seconds;
    }

    float Think()
    {
        float speed = MathF.Max(me.Speed, 0);
        (float left, float right) = RoomAhead(speed);
        float liked = Math.Clamp(parks ? parksAside : carried != 0 ? carried : Defended(), left, right);
        isAlone = seen == 0;
        float best = liked, least = Cost(liked, liked);
        if (isAlone) return best;
        for (float side = left; side <= right; side += BetweenSides)
        {
            float cost = Cost(side, liked);
            if (cost < least) (best, least) = (side, cost);
        }
        return best;
    }

    /// <summary>How far beside the line a car still is on the road, here and where it will be soon.</summary>
    (float Left, float Right) RoomAhead(float speed)
    {
        float left = float.MaxValue, right = float.MaxValue;
        for (int i = 0; i < 5; i++)
        {
            float along = me.Along + i * (1.5f + MathF.Min(speed / 2, 1.5f) + speed * 0.35f);
            left = MathF.Min(left, line.LeftRoom(along));
            right = MathF.Min(right, line.RightRoom(along));
        }
        const float own = CarWidth / 2 + FromKerb;
        return (MathF.Min(own - left, 0), MathF.Max(right - own, 0));
    }

    float Cost(float side, float liked)
    {
        float cost = 0.35f * MathF.Abs(side - liked) + 0.3f * MathF.Abs(side - goal) + CostOfThings(side);
        foreach (CarsOnLine.Place other in road.Cars)
        {
            if (other == me) continue;
            float need = (CarWidth + other.Across) / 2 + habits.distance;
            float ahead = line.Ahead(me.Along, other.Along), faster = me.Speed - other.Speed;
            if (ahead < -FurthestBehind || ahead > CarLength + 12 + MathF.Max(faster, 2) * Horizon) continue;
            isAlone = false;
            float his = other.Aside + Math.Clamp(other.Drift, -2, 2) * 0.5f, tight = need - MathF.Abs(side - his);
            if (MathF.Abs(ahead) < Beside && !(ahead > CarWidth && MathF.Abs(other.Speed) < Stands))
            {
                if (tight > 0) cost += 30 * tight;
                // The other side of him is out of reach.
                if ((side - his) * (me.Aside - other.Aside) < 0) cost += 60;
            }
            else if (tight <= 0 || parks && ahead > 0 && MathF.Abs(other.Speed) < Stands) continue; // behind whoever has parked is room to park
            else if (ahead > 0)
            {
                if (MathF.Abs(other.Speed) < Stands) cost += 8 * tight;
                float wouldBe = SpeedForBends - other.Speed;
                if (faster > 0.5f) cost += 8 * tight / need * Math.Clamp(1.3f - (ahead - CarLength) / (faster * Horizon), 0, 1);
                if (wouldBe > habits.patience / 3.6f) cost += 2.2f * tight / need;
            }
            else if (faster < 1 && MathF.Abs(side - me.Aside) > 0.4f) cost += 12 * tight;
        }
        return cost;
    }

    /// <summary>Whoever comes up from behind finds the inside of the next corner taken, or the way itself, as long as he is not beside him.</summary>
    float Defended()
    {
        if (mistake != 1 || missesGear > 0) return me.Aside; // he has enough to do
        foreach (CarsOnLine.Place other in road.Cars)
        {
            if (other == me || line.Ahead(me.Along, other.Along) is not (< -Beside and > -ThreatBehind) || other.Speed < me.Speed + Threat) continue;
            if (InsideOfNext() is not 0 and var inside) return inside * Covers;
            if (habits.defends) return Math.Clamp(other.Aside, -1.5f, 1.5f);
        }
        return habits.side != 0 && InsideOfNext() == 0 ? habits.side : 0;
    }

    /// <summary>On which side the next corner has its inside, right above 0; 0 while there is none to think of.</summary>
    int InsideOfNext()
    {
        float far = me.Speed * me.Speed / (2 * BendSpeeds.FirmBrakes) + Before;
        for (float ahead = 0; ahead < far; ahead += CarLength)
            if (line.Bend(me.Along + ahead) is var bend && MathF.Abs(bend) > Corner)
                return MathF.Sign(bend);
        return 0;
    }

    /// <summary>Behind a car that is in his way he comes no nearer than his brakes allow. In m/s.</summary>
    float SpeedBehind()
    {
        float least = float.MaxValue;
        goesRound = false;
        foreach (CarsOnLine.Place other in road.Cars)
        {
            if (other == me) continue;
            float ahead = line.Ahead(me.Along, other.Along);
            if (ahead is <= 1.5f or > 70) continue;
            float apart = MathF.Min(MathF.Abs(me.Aside - other.Aside), MathF.Abs(aside - other.Aside) + 0.6f), need = (CarWidth + other.Across) / 2 + 0.3f;
            if (apart > need) continue;
            bool stands = MathF.Abs(other.Speed) < Stands;
            float free = ahead - CarLength - (stands ? RoomToTurn : 0.8f) - MathF.Max(me.Speed, 0) * 0.06f, his = MathF.Max(other.Speed, 0);
            // Where there is too little, he pushes past in the end.
            bool hasRoom = stands && (MathF.Abs(goal - other.Aside) > need - 0.2f || lostFor > UntilPushes);
            float slowest = hasRoom ? GoesRound : MathF.Max(his - 1.5f, 0);
            goesRound |= hasRoom && free <= 0;
            least = MathF.Min(least, free <= 0 ? slowest : MathF.Max(MathF.Sqrt(his * his + 2 * BendSpeeds.FirmBrakes * braking * free), slowest));
        }
        return least;
    }

    /// <summary>Two who drive side by side for ever get nowhere, and nobody gets past them: the slower one lets the other go, and in the end whoever is a nose behind.</summary>
    float Courtesy(float seconds)
    {
        bool isBeside = false, isBehind = false;
        foreach (CarsOnLine.Place other in road.Cars)
        {
            if (other == me || line.Ahead(me.Along, other.Along) is var ahead && MathF.Abs(ahead) > Beside) continue;
            isBeside = true;
            isBehind |= ahead > 0 && besideFor > LongestBeside || !habits.defends && other.Speed > me.Speed + 0.2f;
        }
        besideFor = isBeside ? besideFor + seconds : 0;
        return isBehind ? LetsGo : 1;
    }

    void Signal()
    {
        if (!habits.signals) return;
        float way = isAlone ? 0 : goal - aside;
        (car.LightsFlags.indicatorsLeft, car.LightsFlags.indicatorsRight) = (way < -0.8f, way > 0.8f);
    }
}
