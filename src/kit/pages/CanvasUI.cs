namespace Kestrum;

/// <summary>A screen that can be taken out of sight as a whole and goes on working.</summary>
public class CanvasUI : Component
{
    public Canvas? canvas;

    public void ToggleCanvas(bool state) => canvas?.Enabled = state;
}
