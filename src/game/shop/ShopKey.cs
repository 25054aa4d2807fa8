namespace Kestrum;

/// <summary>Beside what the player owns: a key that leads to where there is more of it.</summary>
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
