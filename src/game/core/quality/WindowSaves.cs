namespace Kestrum;

/// <summary>How the player likes his window and his picture.</summary>
[SavedAs("Kestrum.WindowSaves")]
public sealed class WindowSaves
{
    public bool fillsScreen = true;

    /// <summary>The player may have chosen whether headlights light up the road. Older games had them off and never asked.</summary>
    public bool hasRoadLightsChoice;

    public static WindowSaves Of(DataService data) => data.GetOrLoad<WindowSaves>();
}
