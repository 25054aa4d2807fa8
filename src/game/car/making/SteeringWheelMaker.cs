namespace Kestrum;

/// <summary>Gives the steering wheel the places where the driver's hands lie.</summary>
static class SteeringWheelMaker
{
    public static void Make(CarModel car)
    {
        if (car.Find("steering wheel") is not { } wheel || wheel.Get<Extras>() is not { } notes) return;
        Vector3 column = notes.Direction("axis");
        SceneObject hands = car.Root.Stage.Content.Template("figures/steering_hands").Spawn(wheel);
        hands.Transform.SetLocalPose(Vector3.Zero, Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan2(column.Z, column.Y)));
    }
}
