namespace Kestrum;

/// <summary>Leads to the shop by a key.</summary>
public sealed class ShopKey : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithScenes scenes = null!;

    public void EveryFrame(float seconds)
    {
        bool isPressed = Stage.Input.WasPressed(Key.Digit3) || Stage.Input.IsHeld(Key.RightStick) && Stage.Input.WasPressed(Key.South);
        if (isPressed && world.OpensScreens) HeroUtils.EnterShopState(scenes.sm, EShopPage.None);
    }
}
