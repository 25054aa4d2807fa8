namespace Kestrum;

/// <summary>The screen that shows nothing but the car.</summary>
public sealed class CameraMenuUI : Component
{
    public UIPage page = null!;
    public MyButton returnBtn = null!;
}
