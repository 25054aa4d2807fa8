namespace Kestrum;

/// <summary>Gives an orbit camera into the player's hand: drag to turn, wheel or two fingers to come nearer.</summary>
public sealed class CameraUIInput : Component
{
    const float WheelStep = 10, PixelsForStep = 40;

    /// <summary>The one that is moved now; screens change it.</summary>
    public MenuCameraController? camera;
    [Authored] InputUI uiInput = null!;

    float fingersApart;

    protected override void OnEnabled()
    {
        uiInput.OnDownAnyArea += OnDown;
        uiInput.OnUpAnyArea += OnUp;
        uiInput.Left.OnDelta += OnDrag;
        uiInput.Left.OnZoom += OnZoom;
    }

    protected override void OnDisabled()
    {
        uiInput.OnDownAnyArea -= OnDown;
        uiInput.OnUpAnyArea -= OnUp;
        uiInput.Left.OnDelta -= OnDrag;
        uiInput.Left.OnZoom -= OnZoom;
    }

    void OnDown(Vector3 position) => camera?.OnInputStarted();

    void OnUp(Vector3 position) => fingersApart = 0;

    void OnDrag()
    {
        float apart = Pinch.Distance(Stage.Interface.Pointers);
        if (apart == 0) camera?.Drag(uiInput.Left.DragDelta);
        else if (fingersApart > 0) camera?.Zoom((apart - fingersApart) / PixelsForStep);
        fingersApart = apart;
    }

    void OnZoom(float value)
    {
        if (Pinch.Distance(Stage.Interface.Pointers) == 0) camera?.Zoom(value / WheelStep);
    }
}
