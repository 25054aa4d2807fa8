namespace Kestrum;

public sealed partial class GameWorld
{
    public AvatarsDB avatarsDb = null!;
    public UIDB uiDb = null!;

    /// <summary>Shows the car in the garage's menus.</summary>
    public MenuCameraController? menuCamController;
}
