/*
 * Checks race challenges with prepared places, times and nitro counts instead of a running race.
 * Start gets a challenge from its data and ties it to the race container and to this class, which
 * plays the place tracker itself and so supplies the time limit and the player's part of the
 * track. The theories either feed places step by step or write a finished result directly, then
 * ask the challenge whether it is done. Speed stretches and gear shifts are checked by plain
 * numbers.
 */
namespace Kestrum.Tests;

public class ChallengeTests : IRacePlaceTracker
{
    /// <summary>
    /// xUnit makes a new instance for each case, so no lap, place or nitro count carries over from
    /// one to the next.
    /// </summary>
    readonly RaceDataContainer race = new() { playerRaceCar = new Runner("player") };

    /// <summary>
    /// The reserve is measured against this: 96.005 seconds leave 3.995, which still passes for 4,
    /// while 96.1 leave 3.9 and fail.
    /// </summary>
    public float RaceMaxTime => 100;
    public float PlayerPercentOnTrack { get; private set; }

    RacerData Player => race.playerRaceCar.RaceData;

    // Each step is a new place, in which lap and at which part of it.
    public static TheoryData<ChallengeData, (int Place, int Lap, float Percent)[], bool> OnTheWay => new()
    {
        { new ChallengeData_BecomeFirstOnLap(), [(2, 0, 0.1f), (1, 0, 0.9f), (3, 1, 0)], true },
        { new ChallengeData_BecomeFirstOnLap(), [(2, 0, 0.1f), (1, 1, 0.1f)], false },
        { new ChallengeData_BecomeFirstOnLap(), [], false }, // led from the first step on: nothing was gained
        { new Challenge_GetAheadAtLastPercent { percent = 0.6f, place = 2 }, [(2, 0, 0.6f), (4, 0, 0.7f)], true },
        { new Challenge_GetAheadAtLastPercent { percent = 0.6f }, [(2, 0, 0.3f), (1, 0, 0.61f)], false },
        { new ChallengeData_NoFallBelowPlace(), [(1, 0, 0.1f), (2, 0, 0.3f), (1, 0, 0.5f)], true },
        { new ChallengeData_NoFallBelowPlace(), [(1, 0, 0.1f), (2, 0, 0.3f)], false },
    };

    [Theory, MemberData(nameof(OnTheWay))]
    public void ChallengesThatWatchPlaces(ChallengeData data, (int Place, int Lap, float Percent)[] way, bool done)
    {
        IRaceChallenge challenge = Start(data);
        foreach ((int place, int lap, float percent) in way)
        {
            (Player.Lap, PlayerPercentOnTrack) = (lap, percent);
            // Comes after lap and percent, so that whatever reacts to the new place finds the
            // values of the same step.
            Player.UpdatePlace(place);
        }
        Assert.Equal(done, challenge.CheckCompleteCondition());
        Player.UpdatePlace(1); // after the race nothing changes any more
        Assert.Equal(done, challenge.IsCompleted());
    }

    // How he arrived: place, seconds, nitro.
    public static TheoryData<ChallengeData, int, float, int, bool> AtTheEnd => new()
    {
        { new ChallengeData_FinishInTime { timeToBeat = 75.5f }, 2, 75.4f, 0, true },
        { new ChallengeData_FinishInTime { timeToBeat = 75.5f }, 1, 75.5f, 0, false },
        { new ChallengeData_MaxNitroUse(), 1, 60, 0, true },
        { new ChallengeData_MaxNitroUse(), 1, 60, 1, false },
        { new ChallengeData_TimeInReserve { minTimeInReserve = 4 }, 1, 96.005f, 0, true },
        { new ChallengeData_TimeInReserve { minTimeInReserve = 4 }, 1, 96.1f, 0, false },
        { new ChallengeData_RacePlace { reward = [new() { money = 3 }, new() { money = 2 }, new() { money = 1 }] }, 3, 60, 0, true },
        { new ChallengeData_RacePlace { reward = [new() { money = 3 }, new() { money = 2 }, new() { money = 1 }] }, 4, 60, 0, false },
    };

    [Theory, MemberData(nameof(AtTheEnd))]
    public void ChallengesThatLookAtTheEnd(ChallengeData data, int place, float seconds, int nitro, bool done)
    {
        IRaceChallenge challenge = Start(data);
        (Player.Place, Player.FinishTime, Player.IsFinished, Player.NitroUsedCount) = (place, seconds, true, nitro);

        Assert.Equal(done, challenge.CheckCompleteCondition());
        // Both cases expect 1: third place has the third reward, and fourth, for which the list
        // has no entry, still reports the last one although the challenge is not completed.
        if (data is ChallengeData_RacePlace) Assert.Equal(1, challenge.GetReward().money);
    }

    [Fact]
    public void SpeedMustBeKeptUpWithoutABreak()
    {
        var stretch = new SpeedStretch(100);
        foreach (float speed in (float[])[100, 120, 99, 100, 130, 110, 90]) stretch.Step(speed, 1);
        // The 99 breaks the first run after two seconds; 100, 130 and 110 then make three, so a
        // speed equal to the limit counts as kept.
        Assert.Equal(3, stretch.Longest);
    }

    [Theory]
    [InlineData(4000, 0, 0.89f)]
    [InlineData(5000, 1, 0.5f)]
    [InlineData(6000, 2, 0.33f)]
    public void TheMomentToShift(float rpm, int state, float progress)
    {
        (float found, int called) = DragRaceCarController.Judge(rpm, perfect: 5000, most: 7000);
        Assert.Equal((state, progress), (called, MathF.Round(found, 2)));
    }

    IRaceChallenge Start(ChallengeData data)
    {
        IRaceChallenge challenge = data.GetChallenge();
        challenge.Init(this, race);
        return challenge;
    }
}
