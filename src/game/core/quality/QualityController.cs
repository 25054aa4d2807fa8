namespace Kestrum;

/// <summary>How good the pictures are: proposed for this computer, then as the player says.</summary>
public sealed class QualityController : Component, IEveryFrame
{
    static readonly (EQuality Quality, long Megabytes)[] MemoryToQuality = [(EQuality.High, 7168), (EQuality.Medium, 6144), (EQuality.Low, 4608)];

    const int CoresForMedium = 4;

    /// <summary>Parts of the names of drawers that are too weak for more.</summary>
    [Authored] List<string> lowQualityGpus = [];

    /// <summary>The same for those that have no graphics card behind them: there the processor draws.</summary>
    [Authored] List<string> processorGpus = [];

    readonly QualityTrial trial = new();
    bool didInit;
    WindowSaves? window;
    GlobalPlayerData? player;

    public static QualityController Inst { get; private set; } = null!;

    public EQuality currentQuality { get; private set; } = EQuality.High;

    public EQuality GetQualityFromSystemData() =>
        GetQualityFor(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / (1024 * 1024), Stage.Drawing.CardName, Environment.ProcessorCount);

    internal EQuality GetQualityFor(long megabytes, string card, int cores)
    {
        if (lowQualityGpus.Exists(weak => card.Contains(weak, StringComparison.OrdinalIgnoreCase))) return EQuality.Low;
        EQuality best = processorGpus.Exists(drawer => card.Contains(drawer, StringComparison.OrdinalIgnoreCase)) ? cores >= CoresForMedium ? EQuality.Medium : EQuality.Low : EQuality.High;
        foreach ((EQuality quality, long least) in MemoryToQuality)
            if (megabytes >= least)
                return quality < best ? quality : best;
        return EQuality.Low;
    }

    public void SetQuality(EQuality quality)
    {
        Quality full = Quality.OfTier((int)quality + 1);
        Stage.Drawing.Quality = player is { postProcessEnabled: false } ? full with { Glow = false, AirLight = false } : full;
    }

    /// <summary>Goes down by itself when this computer turns out to be too slow for what was proposed, until the player chooses.</summary>
    public void Watch(WindowSaves window) => this.window = window;

    /// <summary>From now on his wish for glow and sunbeams counts.</summary>
    public void Follow(GlobalPlayerData player)
    {
        this.player?.OnPostProcessStateChanged -= ShowEffects;
        this.player = player;
        player.OnPostProcessStateChanged += ShowEffects;
    }

    // In the quality that is shown, which may be one for now.
    void ShowEffects(bool _) => SetQuality((EQuality)(Stage.Drawing.Quality.Tier - 1));

    public void TryChangeQuality(EQuality quality)
    {
        if (didInit && quality == currentQuality)
        {
            Clog.Log($"Already set quality {quality}");
            return;
        }
        didInit = true;
        currentQuality = quality;
        SetQuality(quality);
    }

    protected override void OnCreated() => Inst = this;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (window is not { triesQuality: true } || player is not { quality: EQuality.Medium } || Stage.Drawing.IsHidden || Stage.Drawing.IsCovered) return;
        if (!trial.IsLost(Stage.Drawing.IsTooSlow, Stage.Drawing.Scale, Stage.Drawing.ScreenSize.Y, seconds)) return;
        window.triesQuality = false;
        player.UpdateQuality(EQuality.Low);
        TryChangeQuality(EQuality.Low);
    }
}
