namespace Kestrum;

/// <summary>Who is before whom.</summary>
public sealed partial class RaceCarsPlaceTracker
{
    const float SlowestArrival = 20 / 3.6f, ClosestArrival = 0.05f, Crawls = 1; // m/s, seconds, m/s

    /// <summary>Below 0 when the first one is ahead.</summary>
    static int Compare(RacerData a, RacerData b)
    {
        if (a.IsFinished != b.IsFinished) return a.IsFinished ? -1 : 1;
        if (a.IsFinished) return a.FinishTime.CompareTo(b.FinishTime);
        if (a.ignoreFirstLap != b.ignoreFirstLap) return a.ignoreFirstLap ? 1 : -1;
        if (a.Lap != b.Lap) return b.Lap.CompareTo(a.Lap);
        // Before the start of an open line all have done nothing of it yet.
        return a.Projection.percent != b.Projection.percent ? b.Projection.percent.CompareTo(a.Projection.percent) : UntilPoint(a).CompareTo(UntilPoint(b));
    }

    /// <summary>
    /// Seconds between two at the place of whoever is behind, and never less than to those between them. Below 0 when the other
    /// one is ahead; no number while somebody has not come to where the other one began.
    /// </summary>
    public float Gap(IRaceCar own, IRaceCar other)
    {
        int mine = participants.IndexOf(own), theirs = participants.IndexOf(other);
        bool isAhead = theirs < mine;
        float gap = 0;
        for (int i = mine; i != theirs;)
        {
            i += isAhead ? -1 : 1;
            RacerData next = participants[i].RaceData;
            gap = MathF.Max(gap, isAhead ? GapBehind(next, own.RaceData) : GapBehind(own.RaceData, next));
        }
        return isAhead ? -gap : gap;
    }

    float GapBehind(RacerData first, RacerData second)
    {
        if (first.IsFinished && second.IsFinished) return second.FinishTime - first.FinishTime;
        if (first.Times.BeganBeyond(second.Way)) return float.NaN;
        // He may have stood at a wall, or been put back: his lead is the way that the other one still has to him.
        float gap = MathF.Max(first.Times.Between(second.Way, first.Way), 0);
        if (first.IsFinished) return gap + timeElapsed + sinceOver - first.FinishTime;
        // Who stood at a wall leads by no more than that way takes at the pace of the race.
        float pace = MathF.Max(first.Way * TrackLength / timeElapsed, Crawls);
        return MathF.Min(gap, (first.Way - second.Way) * TrackLength / pace);
    }

    static float UntilPoint(RacerData data) => Vector3.Dot(data.Projection.vecToPoint, data.Projection.forward);

    /// <summary>Few change places in a step, and equals keep theirs.</summary>
    void SortCars()
    {
        for (int i = 1; i < participants.Count; i++)
        {
            IRaceCar racer = participants[i];
            int to = i;
            for (; to > 0 && Compare(racer.RaceData, participants[to - 1].RaceData) < 0; to--) participants[to] = participants[to - 1];
            participants[to] = racer;
        }
    }

    void AssignPlaces()
    {
        for (int i = 0; i < participants.Count; i++)
            if (participants[i].RaceData is var data && data.Place != i + 1)
                data.UpdatePlace(i + 1);
    }

    /// <summary>Time ran out. Nobody wins by standing still, not even alone.</summary>
    void PutPlayerLast()
    {
        participants.Remove(player);
        participants.Add(player);
        AssignPlaces();
        if (participants.Count == 1) player.RaceData.UpdatePlace(2);
    }

    /// <summary>The player has arrived, and what he got is settled. The others drive on until they are home, and have the times that they drove.</summary>
    void FollowLate(float seconds)
    {
        sinceOver += seconds;
        bool hasArrived = false;
        foreach (IRaceCar racer in participants)
        {
            if (racer == player || racer.RaceData.IsFinished) continue;
            Follow(racer);
            hasArrived |= racer.RaceData.IsFinished;
        }
        if (!hasArrived) return;
        SortCars();
        if (player.RaceData.IsFinished) AssignPlaces();
        else PutPlayerLast();
        ExpectInOrder();
    }

    /// <summary>Until they arrive, by what is left of their way, at the pace they had so far.</summary>
    void ProjectFinishTimeForNotFinishedCars()
    {
        RacerData first = participants[0].RaceData;
        foreach (IRaceCar racer in participants)
        {
            RacerData data = racer.RaceData;
            if (data.IsFinished) continue;
            float done = data.ignoreFirstLap ? 0 : (data.Lap + data.Projection.percent) * TrackLength;
            float left = MathF.Max(TotalLapsCount * TrackLength - done, 0), pace = MathF.Max(done / MathF.Max(timeElapsed, 1), SlowestArrival);
            data.FinishTime = timeElapsed + MathF.Min(left / pace, AfterFirst(first, data));
        }
        ExpectInOrder();
    }

    /// <summary>Nobody is expected before somebody who is ahead of him, or has arrived by now.</summary>
    void ExpectInOrder()
    {
        float earliest = 0;
        foreach (IRaceCar racer in participants)
        {
            RacerData data = racer.RaceData;
            if (!data.IsFinished) data.FinishTime = MathF.Max(data.FinishTime, earliest + ClosestArrival);
            earliest = data.FinishTime;
        }
    }

    /// <summary>Seconds in which he arrives if he stays as much slower than the first as he was so far: from rest to the line everybody only gets faster.</summary>
    float AfterFirst(RacerData first, RacerData data)
    {
        float rest = first.Times.Between(data.Way, first.Way), before = first.FinishTime - rest;
        return first.IsFinished && before > 0 ? rest * timeElapsed / before : float.MaxValue;
    }
}
