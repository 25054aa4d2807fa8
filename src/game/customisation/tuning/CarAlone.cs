namespace Kestrum;

/// <summary>Nothing but the car, to be looked at and photographed: the player turns it as before, and the screen is back with a click or a key.</summary>
public sealed class CarAlone : Control, IPointerDrag, IPointerWheel, IEveryFrame
{
    /// <summary>In seconds, for the word that tells how one gets back.</summary>
    const float HintLasts = 2.5f, HintFades = 0.4f;

    /// <summary>In meters from the car: it fills the picture.</summary>
    const float Distance = 3;

    /// <summary>In degrees, over the car: it stands in the middle, since nothing lies over the picture.</summary>
    static readonly Vector2 aside = new(0, 5.5f);

    [Authored] CanvasGroup hint = null!;

    CanvasGroup screen = null!;
    MenuCameraController camera = null!;
    Control? focused;
    Vector2 asideBefore;
    float distanceBefore;
    float seconds;
    bool hasDragged;

    /// <param name="over">The screen that steps back.</param>
    /// <param name="camera">What looks at the car.</param>
    public static void Begin(SceneObject over, MenuCameraController camera)
    {
        CarAlone made = Stage.Current.Content.Template("ui/customisation/alone").Spawn().GetInTree<CarAlone>()!;
        (made.screen, made.camera, made.asideBefore, made.focused) = (over.GetOrAdd<CanvasGroup>(), camera, camera.aside, Stage.Current.Interface.Focus.Control);
        made.screen.Alpha = 0;
        made.distanceBefore = camera.GetTargetCoords().Z;
        camera.aside = aside;
        camera.SetTargetCoords(camera.GetTargetCoords() with { Z = Distance });
        Stage.Current.Interface.Focus.Take(made);
    }

    public void Close() => Object.GetUpwards<Canvas>()!.Object.Destroy();

    void IPointerDrag.DragMayBegin(Pointer pointer)
    {
        hasDragged = false;
        camera.OnInputStarted();
    }

    void IPointerDrag.DragBegins(Pointer pointer) => hasDragged = true;
    void IPointerDrag.Drags(Pointer pointer) => camera.Drag(pointer.Delta);
    void IPointerDrag.DragEnds(Pointer pointer) { }
    void IPointerWheel.WheelTurns(Pointer pointer) => camera.Zoom(pointer.Wheel.Y);

    void IEveryFrame.EveryFrame(float frame)
    {
        seconds += Stage.Clock.RealFrameSeconds;
        hint.Alpha = Math.Clamp((HintLasts - seconds) / HintFades, 0, 1);
        if (!screen.IsAlive() || !screen.Object.ActiveInTree) Close();
    }

    protected override void OnClicked()
    {
        if (!hasDragged) Close();
        hasDragged = false;
    }

    protected override void OnDestroyed()
    {
        if (screen.IsAlive()) screen.Alpha = 1;
        // The next screen has a view of its own.
        if (camera.IsAlive() && camera.aside == aside)
        {
            camera.aside = asideBefore;
            camera.SetTargetCoords(camera.GetTargetCoords() with { Z = distanceBefore });
        }
        if (focused.IsAlive() && focused.Object.ActiveInTree) Stage.Interface.Focus.Take(focused);
    }
}
