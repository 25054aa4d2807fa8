namespace Kestrum;

/// <summary>
/// The stereo of a car. It plays a tune, lets doors and trunk muffle it, and hears for itself how strong the bass is; what
/// that does to the car is up to the <see cref="BassShaker"/>.
/// </summary>
[Needs<SoundSource>]
public sealed class InteriorSound : Component, IEveryFrame
{
    public const int BandsCount = 8;
    const int SpectrumSize = 128, LowestBins = 16;
    const float EqualizerFallSpeed = 1.3f, EchoFallSpeed = 0.2f, AmplifierAdds = 0.6f, HearingRange = 120;

    [Handed] readonly GameWorld world = null!;

    // In hertz: behind closed doors only the bass comes through; seen from the seat of an open car it gets lost instead.
    const float LowPassMin = 1200, LowPassMax = 6000, HighPassMin = 28, HighPassMax = 40;

    /// <summary>Of what plays in this moment: the strength of eight bands of tones, 0 to 1, the bass first.</summary>
    public static readonly float[] valuesAggegated = new float[BandsCount];
    static readonly float[] spectrum = new float[SpectrumSize];

    /// <summary>What the stereo can do has changed with its parts.</summary>
    public event Action? OnUpdatedTotalPower;

    /// <summary>It went from one tune to the next, or stopped.</summary>
    public event Action? OnTuneChanged;

    [NotAuthored] public CarView car = null!;
    [NotAuthored] public CarMusicConfig? config { get; private set; }
    [NotAuthored] public bool isActive { get; private set; }

    bool isPaused, isHolding;
    float usual = 0.47f;

    public SoundSource source => field ??= Object.Get<SoundSource>()!;
    BassShaker Shaker => field ??= new BassShaker(car);

    /// <summary>Shared by all cars of the player.</summary>
    public CarMusicSaves Data => world.Data.gpd.musicSaves;

    /// <summary>0 to what the subwoofer allows.</summary>
    public float volumeSetting => Math.Min(Data.Volume, Data.MaxVolumePower);

    /// <summary>How much bass the amplifier adds, 0 to what it can.</summary>
    public float gainPowerT => Math.Min(Data.Gain, Data.MaxGainPower);

    /// <summary>How far the tune has got, 0 to 1.</summary>
    public float Progress => source.Clip is { Seconds: > 0 } clip ? Math.Clamp(source.Seconds / clip.Seconds, 0, 1) : 0;

    /// <summary>Whoever has another tune now hears that at once.</summary>
    public void SetConfig(CarMusicConfig tune)
    {
        if (tune == config) return;
        config = tune;
        Data.chosenUid = tune.uid;
        isPaused = false;
        source.Stop();
        if (isActive) Begin();
        OnTuneChanged?.Invoke();
    }

    /// <summary>False where there is nothing to play, or nothing to play it on.</summary>
    public bool Play()
    {
        if (config?.clip == null || !car.State.canPlayMusic || isActive || !car.TryPower()) return isActive;
        Hold(true);
        isActive = Enabled = car.Stereo.IsMusicOn = Data.IsPlaying = true;
        Data.IsPaused = false;
        UpdateTotalPower();
        Shaker.Begin();
        if (isPaused) source.Resume();
        else Begin();
        isPaused = false;
        OnTuneChanged?.Invoke();
        return true;
    }

    public void Pause()
    {
        if (!isActive) return;
        source.Pause();
        Rest();
        isPaused = Data.IsPaused = true;
    }

    public void Stop()
    {
        source.Stop();
        Rest();
        isPaused = Data.IsPaused = false;
        OnTuneChanged?.Invoke();
    }

    /// <summary>What the player heard last, in whichever car, unless this one has a tune already.</summary>
    public void ChooseUsualTune()
    {
        if (config == null && (world.musicDb.Find(Data.chosenUid) ?? world.musicDb.Beside(null, 0, Data)) is { } tune) SetConfig(tune);
    }

    /// <summary>To the next tune, or the one before.</summary>
    public void Skip(int step)
    {
        if (world.musicDb.Beside(config, step, Data) is not { } next) return;
        if (next == config) ScrollTo(0);
        else SetConfig(next);
    }

    /// <summary>0 is its beginning, 1 its end.</summary>
    public void ScrollTo(float share)
    {
        if (source.Clip is { } clip) source.Seconds = Math.Clamp(share, 0, 1) * MathF.Max(clip.Seconds - 0.1f, 0);
    }

    public void SetVolumeSetting(float volume)
    {
        Data.Volume = Math.Clamp(volume, 0, Data.MaxVolumePower);
        source.Volume = volumeSetting;
    }

    public void SetGainT(float gain) => Data.Gain = Math.Clamp(gain, 0, Data.MaxGainPower);
    public void SetLoop(bool loop) => source.Loops = Data.loop = loop;
    public void SetRandom(bool random) => Data.random = random;

    /// <summary>The subwoofer says how loud it can be, the amplifier how much bass it adds.</summary>
    public void UpdateTotalPower()
    {
        Data.MaxVolumePower = PowerOf(CarAssembler.PlaceId_MusicMain);
        Data.MaxGainPower = PowerOf(CarAssembler.PlaceId_MusicAmp);
        source.Volume = volumeSetting;
    }

    public void UpdateTotalPowerAndNotify()
    {
        UpdateTotalPower();
        OnUpdatedTotalPower?.Invoke();
    }

    public void EveryFrame(float seconds)
    {
        if (seconds <= 0) return;
        if (!car.State.canPlayMusic)
        {
            Stop();
            return;
        }
        if (!source.IsPlaying)
        {
            // After the last note comes the next tune; a file that cannot be read any longer is passed over, too.
            Skip(1);
            if (!source.IsPlaying) Stop();
            return;
        }
        source.ReadSpectrum(spectrum);
        if (config!.custom) Level(seconds);
        ApplyEqualizerSpectrum(spectrum, valuesAggegated, EqualizerFallSpeed * seconds);
        // Whoever looks up now and then shall not have to meet the very beat.
        Data.CurrentTotalPowerVolume = MathF.Max(Sum(spectrum, 0, LowestBins) * (1 + AmplifierAdds * gainPowerT), Data.CurrentTotalPowerVolume - EchoFallSpeed * seconds);
        Shaker.Feel(config, valuesAggegated[0], Data.MaxVolumePower, gainPowerT, Data.damageDisabled, seconds);
        Muffle();
    }

    /// <summary>Each band jumps up with its tones and sinks slowly.</summary>
    public static void ApplyEqualizerSpectrum(ReadOnlySpan<float> spectrum, Span<float> values, float fall)
    {
        int width = spectrum.Length / values.Length;
        for (int band = 0; band < values.Length; band++)
        {
            float level = Math.Min(Sum(spectrum, band * width, width) * (band == 0 ? 1 : 2), 1);
            values[band] = MathF.Max(level, values[band] - fall);
        }
    }

    protected override void OnCreated()
    {
        Enabled = false;
        (source.Group, source.Near, source.Far) = (SoundGroup.CarMusic, 3, HearingRange);
    }

    protected override void OnDisabled()
    {
        if (isActive) Stop();
    }

    void Begin()
    {
        (source.Clip, source.Loops) = (config!.clip, Data.loop);
        source.Play();
        if (config.startTime > 0) source.Seconds = config.startTime;
        world.happenings.Tell(What.TunePlayed, config.titleName);
    }

    void Rest()
    {
        isActive = Data.IsPlaying = car.Stereo.IsMusicOn = false;
        Data.CurrentTotalPowerVolume = 0;
        Array.Clear(valuesAggegated);
        Shaker.Rest();
        Hold(false);
        Enabled = false;
    }

    /// <summary>The game's own music is silent meanwhile.</summary>
    void Hold(bool on)
    {
        if (on == isHolding) return;
        isHolding = on;
        world.sounds?.SuppressMusic(on);
    }

    float PowerOf(string place) =>
        car.Assembler?.GetCurrentPart(place) is { } part && world.musicDb.GetPart(part.ID) is { } config ? config.powerPoints / 100f : 1;

    /// <summary>Some people's files are three times as loud as others, all the way through. What counts is how much a beat stands out.</summary>
    void Level(float seconds)
    {
        const float Usual = 0.47f, Memory = 6; // of the town's own tunes, and in seconds
        float volume = MathF.Max(source.Volume, 0.05f);
        usual = Smooth.Ease(usual, Sum(spectrum, 0, LowestBins) / volume, 1 / Memory, seconds);
        float share = Math.Clamp(Usual / MathF.Max(usual, 0.01f), 0.3f, 1.8f);
        foreach (ref float bin in spectrum.AsSpan()) bin *= share;
    }

    void Muffle()
    {
        bool isOpen = car.State.trunkDoorOpen || !car.State.allSideDoorsClosed || car.State.roofOpened || car.Covered.HasBrokenPane;
        HeroFlags listener = world.hero?.state.flags ?? default;
        bool isInSeat = listener is { IsInCar: true, CarFPSMode: true };
        source.InWorld = isInSeat ? 0.2f : 1;
        MixerGroup group = Stage.Mixer[SoundGroup.CarMusic];
        group.LowPass = isInSeat || isOpen ? LowPassMax : LowPassMin;
        group.HighPass = isInSeat && isOpen ? HighPassMax : HighPassMin;
        group.CompressorGain = float.Lerp(config!.gainMinMax.X, config.gainMinMax.Y, gainPowerT);
    }

    static float Sum(ReadOnlySpan<float> spectrum, int first, int count)
    {
        float sum = 0;
        foreach (float bin in spectrum.Slice(first, count)) sum += bin;
        return sum;
    }
}
