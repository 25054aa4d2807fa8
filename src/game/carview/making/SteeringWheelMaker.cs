namespace Kestrum;

/// <summary>Gives the steering wheel the places where the driver's hands lie.</summary>
static class SteeringWheelMaker
{
    public const string Column = "steering column turning", Hands = "figures/steering_hands";

    public static void Make(CarModel car)
    {
        if (car.Find("steering wheel") is not { } wheel || wheel.Get<Extras>() is not { } notes) return;
        Vector3 column = notes.Direction("axis");
        // Whichever wheel sits there turns with its column.
        SceneObject turning = car.Visible.AddChild(Column);
        turning.Transform.SetLocalPose(wheel.Transform.LocalPosition, wheel.Transform.LocalRotation);
        wheel.SetParent(turning);
        SceneObject hands = car.Root.Stage.Content.Template(Hands).Spawn(wheel);
        hands.Add<PlaceFixture>();
        hands.Transform.SetLocalPose(Vector3.Zero, Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan2(column.Z, column.Y)));
    }
}
