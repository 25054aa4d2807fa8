namespace Kestrum;

/// <summary>How the player likes his window and his picture.</summary>
[SavedAs("Kestrum.WindowSaves", StaysHere = true)]
public sealed class WindowSaves
{
    public bool fillsScreen = true;

    /// <summary>The player may have chosen whether headlights light up the road. Older games had them off and never asked.</summary>
    public bool hasRoadLightsChoice;

    /// <summary>The same for glow and sunbeams, which older games always showed.</summary>
    public bool hasEffectsChoice;

    /// <summary>The game has chosen the quality of the picture, and may still find that it is too much.</summary>
    public bool triesQuality;

    public static WindowSaves Of(DataService data) => data.GetOrLoad<WindowSaves>();
}
