namespace Kestrum;

/// <summary>How the player likes his window.</summary>
[SavedAs("Kestrum.WindowSaves")]
public sealed class WindowSaves
{
    public bool fillsScreen = true;

    /// <summary>Read when it is first asked for: a game without a window has no use for it.</summary>
    public static WindowSaves Of(DataService data)
    {
        if (data.GetData<WindowSaves>() == null && !data.TryLoad<WindowSaves>()) data.PushData(new WindowSaves());
        return data.GetData<WindowSaves>()!;
    }
}
