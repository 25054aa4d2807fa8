namespace Kestrum;

/// <summary>The sounds of the workshop's work. What is not set stays silent.</summary>
public sealed class AssemblingSoundsPlayer : Component
{
    public List<SoundID> installSounds = [], detachedSounds = [];
    public SoundID? liftUpSound, liftDownSound, liftStopped, standTurning, screwSound, openCarDoor, openDoorSound, closeDoorSound, instalSound3, surfaceDone;
    public SoundID? hoodOpened, hoodClosed, trunkOpened, trunkClosed, flapOpened, flapClosed;
    public SoundID? capOpenSound, liquidPourSound, wireConnect, nozzleInserted, spark, snowball, purchaseSound, engineTurnover, seat;

    /// <summary>The last word of a bolt: small ones click, large ones crack. From small to large.</summary>
    public BoltSound[] boltSounds = [];

    /// <summary>Glass, sheet metal and a seat do not sound alike when they come to rest on a car.</summary>
    public PartSound[] partSounds = [];

    const float BetweenDoors = 0.04f, OneOfMany = 0.45f;

    PlayingSound? _liftSound;
    double nextDoor;

    /// <summary>Each kind has its own. Several at once follow each other closely: together they would be one bang.</summary>
    public void PlayCarDoor(EDoorType type, bool opens, Vector3 place)
    {
        SoundID? sound = (type, opens) switch
        {
            (EDoorType.Hood, true) => hoodOpened,
            (EDoorType.Hood, _) => hoodClosed,
            (EDoorType.Trunk, true) => trunkOpened,
            (EDoorType.Trunk, _) => trunkClosed,
            (EDoorType.FuelCap, true) => flapOpened,
            (EDoorType.FuelCap, _) => flapClosed,
            (_, true) => openDoorSound,
            _ => closeDoorSound,
        };
        double now = Stage.Clock.Seconds;
        nextDoor = Math.Max(nextDoor, now);
        StartRoutine(PlayLater(sound, place, (float)(nextDoor - now)));
        nextDoor += BetweenDoors;
    }

    public void PlayOpenCarDoor() => Play(openCarDoor);
    public void PlayPurchased() => Play(purchaseSound);
    public void PlayNozzleInserted() => Play(nozzleInserted);
    public void PlayCarPartInstalled() => PlayOneOf(installSounds);

    /// <summary>Whoever puts it in runs this. A kind with a voice of its own does not need the one that all others share.</summary>
    /// <param name="after">Seconds until it touches. What one hears of it before that, such as rails, begins earlier.</param>
    public IEnumerator<Wait> PlayCarPartInstalled(string placeId, Vector3 place, float after)
    {
        PartSound? kind = Array.Find(partSounds, kind => Array.Exists(kind.places, placeId.StartsWith));
        yield return Wait.Seconds(after - (kind?.early ?? 0));
        if (kind == null) PlayCarPartInstalled();
        else SoundManager.Inst?.PlayAt(kind.sound, place);
    }

    public void PlayCarPartDetached() => PlayOneOf(detachedSounds);
    public void PlayInstalled3() => Play(instalSound3);
    public void PlayLanded(bool isHeavy, Vector3 place) => SoundManager.Inst?.PlayAt(isHeavy || installSounds.Count == 0 ? instalSound3 : installSounds[Random.Shared.Next(installSounds.Count)], place);

    /// <summary>One of many that follow each other closely.</summary>
    public void PlayFlownIn(Vector3 place)
    {
        if (installSounds.Count > 0) SoundManager.Inst?.PlayAt(installSounds[Random.Shared.Next(installSounds.Count)], place, OneOfMany, 0.85f + 0.4f * Random.Shared.NextSingle());
    }

    public void PlaySeat() => Play(seat);
    public PlayingSound? PlayStandTurning(Vector3 place) => SoundManager.Inst?.PlayAt(standTurning, place);
    public void PlaySurfaceDone(Vector3 place) => SoundManager.Inst?.PlayAt(surfaceDone, place);
    /// <summary>With whatever tool one turns it.</summary>
    public void PlayTurning(SoundID? tool) => Play(tool ?? screwSound);

    /// <summary>It is tight; its size is that of its wrench, in millimetres.</summary>
    public void PlayBoltTight(float size, Vector3 place, float pitch = 1)
    {
        foreach (BoltSound bolt in boltSounds)
            if (size <= bolt.upTo)
            {
                SoundManager.Inst?.PlayAt(bolt.sound, place, 1, pitch);
                return;
            }
    }

    public void PlayOpenCanisterCap() => Play(capOpenSound);
    public void PlayWireConnect() => Play(wireConnect);
    public void PlayElectricSpark() => Play(spark);
    public void PlaySnowball() => Play(snowball);

    /// <summary>It does not start.</summary>
    public void PlayEngineTurnover() => Play(engineTurnover);

    /// <summary>Pours until it is stopped.</summary>
    public PlayingSound? PlayLiquidPour() => SoundManager.Inst?.Play(liquidPourSound, loop: true);

    public void PlayLiftUp() => PlayLift(liftUpSound, loop: true);
    public void PlayLiftUpOnce() => PlayLift(liftUpSound, loop: false);
    public void PlayLiftDown() => PlayLift(liftDownSound, loop: true);
    public void PlayLiftDownOnce() => PlayLift(liftDownSound, loop: false);

    public void StopCurrentLiftSound()
    {
        if (_liftSound != null) Play(liftStopped);
        _liftSound?.Stop();
        _liftSound = null;
    }

    static void Play(SoundID? sound) => SoundManager.Inst?.Play(sound, loop: false);

    static IEnumerator<Wait> PlayLater(SoundID? sound, Vector3 place, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        SoundManager.Inst?.PlayAt(sound, place);
    }

    static void PlayOneOf(List<SoundID> sounds)
    {
        if (sounds.Count > 0) Play(sounds[Random.Shared.Next(sounds.Count)]);
    }

    void PlayLift(SoundID? sound, bool loop)
    {
        _liftSound?.Stop();
        _liftSound = SoundManager.Inst?.Play(sound, loop);
    }
}

[Authored]
public sealed class BoltSound
{
    /// <summary>In millimetres across its head.</summary>
    public float upTo;
    public SoundID sound = null!;
}

[Authored]
public sealed class PartSound
{
    /// <summary>How the names of its places begin.</summary>
    public string[] places = [];
    public SoundID sound = null!;

    /// <summary>Seconds of it that are heard before the part touches.</summary>
    public float early;
}
