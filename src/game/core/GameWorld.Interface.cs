namespace Kestrum;

/// <summary>Whoever stops the player for a moment takes his attention.</summary>
public interface IWithAttention : IHanded<IWithAttention>
{
    static IWithAttention IHanded<IWithAttention>.ToHand => GameWorld.GetOrMake();

    Attention? attention { get; }
}

public sealed partial class GameWorld : IWithAttention
{
    /// <summary>Of the player; the garage menu has none.</summary>
    public Attention? attention { get; set; }

    /// <summary>Shows the car in the garage's menus.</summary>
    public MenuCameraController? menuCamController;
}
