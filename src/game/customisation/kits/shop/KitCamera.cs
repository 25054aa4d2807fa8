/*
 * Steers the garage camera round one car through a helper object that hangs on the car and serves
 * as the camera's target. The constructor remembers the camera's coordinates and turns the lights
 * off; each LookAt moves the helper and swaps the open doors; Leave undoes this at the end.
 * Without a camera, doors and lights still work.
 */
namespace Kestrum;

/// <summary>Looks at the place on the car that is spoken of, and opens what is in the way.</summary>
public sealed class KitCamera
{
    const float Seconds = 0.5f, LikeRoof = 0.6f;

    readonly CarView car;
    readonly MenuCameraController? camera;
    readonly SceneObject lookedAt;
    readonly Vector4 before;
    readonly List<DoorCarPart> opened = [];

    public KitCamera(CarView car, MenuCameraController? camera, Vector2 aside)
    {
        (this.car, this.camera) = (car, camera);
        lookedAt = car.Object.AddChild("looked at");
        car.Lights.SwitchLights(false); // nobody sees a bumper below lamps that dazzle him
        if (camera == null) return;
        before = camera.GetTargetCoords();
        (camera.target, camera.aside) = (lookedAt.Transform, aside);
    }

    public void LookAt(KitView view)
    {
        // In the car's own space, with X at 0 to stay on its middle line; an empty or unfilled
        // place gives the car's origin.
        Vector3 place = view.at != "" && car.Assembler!.Container.allCarParts.GetValueOrDefault(view.at)?.allObjs.Values.FirstOrDefault() is { } part
            ? car.Transform.PointToLocal(part.heldPart.GetWorldInstalledPosition()) with { X = 0 }
            : Vector3.Zero;
        lookedAt.Transform.MoveLocallyTo(place, Seconds);
        camera?.SetTargetCoords(view.fromBelow is { } below && view.opens.Exists(lid => IsOver(place, lid)) ? below : view.from);

        foreach (DoorCarPart door in opened)
            if (!view.opens.Contains(door.PlaceID))
                door.ForceClose();
        // Only after the loop above, which needs the old list to find what to close. Doors that
        // both views open stay as they are.
        opened.RemoveAll(door => !view.opens.Contains(door.PlaceID));
        foreach (DoorCarPart door in car.Doors.allDoors)
        {
            if (!view.opens.Contains(door.PlaceID) || opened.Contains(door)) continue;
            door.ForceOpen();
            opened.Add(door);
        }
    }

    /// <summary>
    /// With a hinge at 1.5 and the place at 0.7, 0.8 exceeds 0.6 and counts as a roof; an unknown
    /// lid doesn't.
    /// </summary>
    bool IsOver(Vector3 place, string lid) =>
        car.Doors.allDoors.Find(door => door.PlaceID == lid)?.door is { } hinge && car.Transform.PointToLocal(hinge.Transform.Position).Y - place.Y > LikeRoof;

    public void Leave()
    {
        if (!car.IsAlive()) return;
        car.Lights.SwitchLights(true);
        foreach (DoorCarPart door in opened) door.SetOpenAngle(false);
        if (camera != null)
        {
            // The camera lets go of the helper before that is destroyed below.
            camera.target = car.Transform;
            camera.SetTargetCoords(before);
        }
        lookedAt.Destroy();
    }
}
