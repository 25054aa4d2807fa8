namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>Of the player; the garage menu has none.</summary>
    public Attention? attention;

    /// <summary>Shows the car in the garage's menus.</summary>
    public MenuCameraController? menuCamController;
}
