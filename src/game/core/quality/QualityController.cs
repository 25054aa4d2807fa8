namespace Kestrum;

/// <summary>How good the pictures are: proposed for this computer, then as the player says.</summary>
public sealed class QualityController : Component
{
    static readonly (EQuality Quality, long Megabytes)[] MemoryToQuality = [(EQuality.High, 7168), (EQuality.Medium, 6144), (EQuality.Low, 4608)];

    /// <summary>Parts of the names of drawers that have no graphics card behind them, or a weak one.</summary>
    [Authored] List<string> lowQualityGpus = [];

    bool didInit;
    GlobalPlayerData? player;

    public static QualityController Inst { get; private set; } = null!;

    public EQuality currentQuality { get; private set; } = EQuality.High;

    public EQuality GetQualityFromSystemData() =>
        GetQualityFor(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / (1024 * 1024), Stage.Drawing.CardName);

    internal EQuality GetQualityFor(long megabytes, string card)
    {
        if (lowQualityGpus.Exists(weak => card.Contains(weak, StringComparison.OrdinalIgnoreCase))) return EQuality.Low;
        foreach ((EQuality quality, long least) in MemoryToQuality)
            if (megabytes >= least)
                return quality;
        return EQuality.Low;
    }

    public void SetQuality(EQuality quality)
    {
        Quality full = Quality.OfTier((int)quality + 1);
        Stage.Drawing.Quality = player is { postProcessEnabled: false } ? full with { Glow = false, AirLight = false } : full;
    }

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
}
