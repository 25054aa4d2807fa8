namespace Kestrum;

/// <summary>What a car loses on the way. The player can pick up what belongs to his; of others only a copy flies, and vanishes.</summary>
static class ThrownPart
{
    public const float Mass = 14;
    const float Drag = 0.4f;

    /// <summary>Returns the copy, if there is one.</summary>
    public static SceneObject? Throw(Quorv_CarController car, SceneObject thing, Vector3 velocity, Vector3 turning, float lastsSeconds)
    {
        if (car.Parts?.TryThrowOff(thing, velocity) == true) return null;
        SceneObject flying = thing.Copy();
        flying.Transform.SetPose(thing.Transform.Position + car.Transform.Up * 0.1f, thing.Transform.Rotation);
        flying.Layer = Layer.BrokenPart;
        // Nobody sees that it rolls as if it had no dents, but to find its new form would hold up the picture.
        if (CarBounds.GetBiggestMesh(thing)?.Mesh is { } mesh) flying.Add(new MeshCollider { Mesh = mesh.Whole.Solid, IsConvex = true });
        var loose = flying.Add(new Body { Mass = Mass, Drag = Drag });
        loose.Ignore(car.RB);
        (loose.Velocity, loose.TurningVelocity) = (velocity, turning);
        thing.Active = false;
        car.Stage.Tasks.Forget(Vanish(car.Stage, flying, lastsSeconds));
        return flying;
    }

    static async Task Vanish(Stage stage, SceneObject thing, float seconds)
    {
        await stage.Tasks.Delay((int)(seconds * 1000), CancellationToken.None);
        if (thing.IsAlive()) thing.Destroy();
    }
}
