namespace Kestrum;

/// <summary>What stands in the workshop. Each subsystem adds its own things in a file of its own.</summary>
[Authored]
public sealed partial class AssemblingScene
{
    /// <summary>The screen that is played on.</summary>
    public Template uiAssetRef = null!;
    public Transform playerSpawnPoint = null!, carSpawnPoint = null!;
    public GarageDoorView? garageDoors;

    /// <summary>Looks at the bolts while the player turns them.</summary>
    public ScrewCamera screwCamera = null!;

    // Found on that screen.
    [NotAuthored] public Canvas? parentCanvas;
    [NotAuthored] public AssemblingUI? assemblingUI;
    [NotAuthored] public SettingsUI? settingsUI;
}
