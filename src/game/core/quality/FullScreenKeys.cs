namespace Kestrum;

/// <summary>Alt and Enter, or F11: the whole screen and back, as everywhere.</summary>
public sealed class FullScreenKeys : Component, IEveryFrame
{
    [Handed] readonly IWithSaves world = null!;

    public void EveryFrame(float seconds)
    {
        Input input = Stage.Input;
        if (world.ds is { } data && (input.WasPressed(Key.F11) || input.WasPressed(Key.Enter) && (input.IsHeld(Key.LeftAlt) || input.IsHeld(Key.RightAlt))))
            Stage.Drawing.FillsScreen = WindowSaves.Of(data).fillsScreen = !Stage.Drawing.FillsScreen;
    }
}
