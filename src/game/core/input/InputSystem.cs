namespace Kestrum;

/// <summary>What the player's hands do at the moment: walk and grab, or turn bolts. Exactly one of the two listens.</summary>
public sealed class InputSystem
{
    public InputSystem(KeyboardMouseGameInput fpsInput, TouchScrewInput screwInput)
    {
        (FPSInput, ScrewInput) = (fpsInput, screwInput);
        SetFPSInput();
    }

    public KeyboardMouseGameInput FPSInput { get; }
    public TouchScrewInput ScrewInput { get; }

    public void SetFPSInput() => Choose(FPSInput);
    public void SetScrewInput() => Choose(ScrewInput);

    /// <summary>The mouse is free for a screen; nobody walks.</summary>
    public void SetPointerInput() => Choose(null);

    void Choose(Component? input)
    {
        FPSInput.Enabled = input == FPSInput;
        ScrewInput.Enabled = input == ScrewInput;
    }
}
