namespace Kestrum;

/// <summary>Leads to the shop by a key.</summary>
public sealed class ShopKey : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithScenes scenes = null!;

    public void EveryFrame(float seconds)
    {
        // At the wheel the pad's cross works the car.
        bool drives = world.player is not { state.flags.IsInCar: false };
        bool isPressed = Stage.Input.WasPressed(Key.Digit3)
            || (drives ? Stage.Input.IsHeld(Key.RightStick) && Stage.Input.WasPressed(Key.South) : Stage.Input.WasPressed(Key.CrossLeft));
        if (isPressed && world.OpensScreens) HeroUtils.EnterShopState(scenes.sm, EShopPage.None);
    }
}
