namespace Kestrum;

/// <summary>What the player's hands do at the moment: walk and grab, turn bolts, or nothing, as in menus. At most one of them listens.</summary>
public sealed class InputSystem
{
    public InputSystem(KeyboardMouseGameInput fpsInput, TouchScrewInput screwInput, TouchPlayerInput? touchInput = null)
    {
        (FPSInput, ScrewInput, TouchInput) = (fpsInput, screwInput, touchInput);
        SetFPSInput();
    }

    public KeyboardMouseGameInput FPSInput { get; }
    public TouchScrewInput ScrewInput { get; }

    /// <summary>Only where there is a touch screen.</summary>
    public TouchPlayerInput? TouchInput { get; }

    public void SetFPSInput() => Choose(FPSInput);
    public void SetScrewInput() => Choose(ScrewInput);

    /// <summary>The mouse is free for a screen; nobody walks.</summary>
    public void SetPointerInput() => Choose(null);

    void Choose(Component? input)
    {
        FPSInput.Enabled = input == FPSInput;
        ScrewInput.Enabled = input == ScrewInput;
        if (TouchInput.IsAlive()) TouchInput.Object.Active = input == FPSInput;
    }
}
