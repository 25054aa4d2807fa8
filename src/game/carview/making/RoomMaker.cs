namespace Kestrum;

/// <summary>Keeps people out of the car while it is built: one reaches into it, but does not stand in it.</summary>
static class RoomMaker
{
    const float Clearance = 0.3f, Rim = 0.06f, Height = 0.75f;

    public static void Make(CarModel car)
    {
        if (car.Find("base")?.Get<MeshView>()?.Mesh is not { } shell) return;
        SceneObject room = car.View.Object.AddChild("room");
        room.Layer = Layer.Interface;
        Vector3 size = shell.Bounds.Size - new Vector3(2 * Rim, 0, 2 * Rim), center = shell.Bounds.Center;
        car.View.protectCollider = room.Add(new BoxCollider
        {
            IsTrigger = true, StopsPeople = true, Size = size with { Y = Height }, Center = center with { Y = Clearance + Height / 2 },
        });
    }
}
