namespace Kestrum;

public enum RaceMode { Default, Tutor, Quest }

public enum ERaceSignal { Dark, Wait, Go }

/// <summary>Home are the races; the garage has all else.</summary>
public enum EAfterRace { Home, Again, Next, Garage }

/// <summary>The race that runs: who takes part, where and for what. Displays, challenges and quests read it.</summary>
public sealed class RaceDataContainer : IRace
{
    const float Back = -0.4f, Slides = 4; // the cosine of the angle, m/s

    readonly List<SpeedStretch> stretches = [];
    bool burnt;

    /// <summary>The player's.</summary>
    public CarView? carView;
    public RaceMode raceMode;
    public IRaceCar playerRaceCar = null!;

    /// <summary>All who race. The player comes first until the start; from then on they are in the order of their places.</summary>
    public readonly List<IRaceCar> participants = new(4);
    public RaceMeta raceMeta = null!;

    /// <summary>None in a race that belongs to no career.</summary>
    public LevelMeta? levelMeta;
    public CareerData? careerData;

    /// <summary>How good the others are.</summary>
    public LevelMeta? Pace => levelMeta ?? raceMeta.drivenAsAt;
    public CareerDb? careerMeta;
    public RaceView? raceView;
    public RacePathView? racePath;
    public readonly RaceCarsPlaceTracker tracker = new();
    public RaceChallengesContainer? challenges;

    /// <summary>The way as drivers see it.</summary>
    public DrivingLine? line;

    public readonly List<RaceTurn> turns = [];

    /// <summary>What the lamps over the line show.</summary>
    public ERaceSignal signal;

    /// <summary>Taken from the player for this race, and what he had until then.</summary>
    public int energyPaid, energyBefore;

    /// <summary>What his car lacked on the grid.</summary>
    public List<string> missingParts = [];

    /// <summary>How it ended; null until then.</summary>
    public RaceResult? result;
    bool IRace.IsOver => result != null;

    /// <summary>The player has stood on this grid before, and needs no tour of it.</summary>
    public bool isKnown;

    /// <summary>He has stood here so often before. No two days bring the others the same mistakes.</summary>
    public int day;

    /// <summary>What rivals use of their skill today.</summary>
    public float calm = 1;

    /// <summary>How much better the player's car is than it looks.</summary>
    public float luck = 1;

    /// <summary>Of the others' cars, for each figure; as the player's now when there is none.</summary>
    public IReadOnlyList<float> tuning = [];

    /// <summary>Seconds for which his car has looked back to where it came from, and not slid on either.</summary>
    public float LooksBackFor { get; private set; }

    /// <summary>He is beside the road, in sand that slows him down.</summary>
    public bool Ploughs { get; set; }

    /// <summary>He wants to be put back on the road, and has said so in the menu.</summary>
    public bool AsksForWayBack { get; set; }

    /// <summary>He has left the grid before the lights went out: nobody starts any more.</summary>
    public bool IsCalledOff { get; set; }

    /// <summary>Where the player wants to when he has read how it went.</summary>
    public EAfterRace then;

    /// <summary>The race is on: the lights are out, and nobody has arrived whom it waits for.</summary>
    public bool IsRunning => !tracker.IsOver();

    /// <summary>He sits at the wheel, be it before the lights, and may want a rest.</summary>
    public bool CanPause => IsRunning || signal == ERaceSignal.Wait;
    public float PlayerTime => playerRaceCar.RaceData.FinishTime;
    public int PlayerPlace => playerRaceCar.RaceData.Place;
    public bool HasNitro => carView?.State.nitroPresent == true;

    public void SetClutchAll(bool state)
    {
        foreach (IRaceCar racer in participants) racer.AllowClutch(state);
    }

    /// <summary>How long the player keeps up a speed, in km/h, from now on.</summary>
    public SpeedStretch WatchSpeed(float minSpeed)
    {
        var stretch = new SpeedStretch(minSpeed);
        stretches.Add(stretch);
        return stretch;
    }

    public void Step(float seconds)
    {
        if (!IsRunning)
        {
            tracker.Step(seconds); // others are still driving
            return;
        }
        bool burns = playerRaceCar.quorv.nosInUse;
        if (burns && !burnt) playerRaceCar.RaceData.NitroUsedCount++;
        burnt = burns;
        foreach (SpeedStretch stretch in stretches) stretch.Step(playerRaceCar.quorv.speed, seconds);
        tracker.Step(seconds);
        LooksBackFor = LooksBack() ? LooksBackFor + seconds : 0;
    }

    bool LooksBack()
    {
        if (tracker.IsFarOff(playerRaceCar.RaceData)) return false;
        Vector3 way = tracker.FindOnWay(playerRaceCar.RaceData).forward;
        return Vector3.Dot(playerRaceCar.quorv.Transform.Forward, way) < Back && Vector3.Dot(playerRaceCar.quorv.RB.Velocity, way) < Slides;
    }
}
