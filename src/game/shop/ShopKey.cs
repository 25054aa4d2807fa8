namespace Kestrum;

/// <summary>Leads to the shop by a key.</summary>
public sealed class ShopKey : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithScenes scenes = null!;

    public void EveryFrame(float seconds)
    {
        // At the wheel the pad's cross works the car.
        bool isPressed = Stage.Input.WasPressed(Key.Digit3) || Stage.Input.WasPressed(Key.CrossLeft) && world.player is { state.flags.IsInCar: false };
        if (isPressed && world.OpensScreens) HeroUtils.EnterShopState(scenes.sm, EShopPage.None);
    }
}
