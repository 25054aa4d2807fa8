namespace Kestrum;

/// <summary>The sounds that several subsystems share, by name.</summary>
public sealed class AudioClipsDB : Asset
{
    public SoundID carPurchaseSoundId = null!;
    public SoundID nitroIntro = null!;
    public SoundID wheelBalancer = null!;
    public SoundID ui_click_categoty = null!;
    public SoundID mini_win_2 = null!;
    public SoundID chainMoving = null!;
    public SoundID engineTurnover = null!;
    public SoundID btnCancel100 = null!;
    public SoundID btnSlide1 = null!;

    /// <summary>A light at the start of a race, the signal, first place, and any other.</summary>
    public SoundID raceLight = null!, raceGo = null!, raceWon = null!, raceLost = null!;
    public SoundID levelUp = null!;

    /// <summary>Marks light up on what he looks for; and what cannot be had.</summary>
    public SoundID hint = null!, refused = null!;

    /// <summary>Something new on the player's car is shown to him.</summary>
    public SoundID unveiled = null!;

    /// <summary>The bell before the last lap, and those who stand at the line.</summary>
    public SoundID lastLap = null!, applause = null!;

    /// <summary>Of a button that has none of its own.</summary>
    public SoundID click = null!;

    public List<SoundID> defaultMusic = [], assemblingMusic = [], raceMusic = [];
}
