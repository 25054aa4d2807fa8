/*
 * Ties the orbit camera, the color picker and the arrow to the car that the camera looks at.
 * OnStarted gathers the car's meshes and wires the controls; OnEnabled and OnDisabled switch the
 * camera with the page. The camera is read from the world at each use, so it must be there before
 * this page runs.
 */
namespace Kestrum;

/// <summary>The car under the orbit camera, a colour for it, and an arrow to it.</summary>
public sealed class ShowroomPage : Component
{
    [Handed] readonly GameWorld world = null!;
    [Authored] CameraUIInput cameraInput = null!;
    [Authored] HueColorPicker picker = null!;
    [Authored] ArrowUI arrow = null!;
    [Authored] MyButton front = null!;
    [Authored] MyButton side = null!;
    [Authored] string paint = "paint_color";

    readonly List<MeshView> views = [];

    protected override void OnStarted()
    {
        front.AddMainCallback(() => Orbit.AnimateToCoordinates(new Vector4(180, 10, 4.5f, 0), 0.8f));
        side.AddMainCallback(() => Orbit.SetTargetCoords(new Vector4(90, 6, 5, 0)));
        Orbit.target!.Object.GetInTree(views);
        picker.ColorUpdated += color =>
        {
            foreach (MeshView view in views)
                if (view.Mesh?.Slots.Any(slot => slot.Name == paint) == true)
                    view.Change(paint).Color = color;
        };
        // Comes after the handler is hooked, so that a color announced here reaches the car too.
        picker.SetColor(new Color(0.72f, 0.12f, 0.1f));
    }

    protected override void OnEnabled()
    {
        cameraInput.camera = Orbit;
        Orbit.EnableCamera();
        (arrow.player, arrow.objective) = (Orbit.Transform, Orbit.target);
    }

    protected override void OnDisabled() => Orbit.DisableCamera();

    MenuCameraController Orbit => world.menuCamController!;
}
