namespace Kestrum;

/// <summary>Keeps a door from swinging through walls, other cars and the player.</summary>
sealed class CarDoorPlayerDetector(CarDoor door)
{
    const float Waist = 0.2f;

    /// <summary>Its edges may graze what stands beside it, and a curb passes below it.</summary>
    const float Slack = 0.015f, Lowest = 0.3f;

    /// <summary>In kilograms. Whatever is lighter gives way.</summary>
    const float Heavy = 300;

    /// <summary>In meters a second.</summary>
    const float StepsBack = 1.6f;

    static readonly float[] heights = [0.5f, 1, 1.5f];
    static readonly Collider[] found = new Collider[8];

    /// <summary>It would touch him there, and does not do so already.</summary>
    public bool PlayerDetected(Quaternion next) =>
        door.world.hero is { state.flags.IsInCar: false } player && Panel is { Mesh: { } mesh } view
        && Touches(player, view, mesh.Bounds, next) && !Touches(player, view, mesh.Bounds, door.Transform.LocalRotation);

    /// <summary>Whoever stands in the way of an opening door takes a step back, where he can.</summary>
    public void AskAside(Quaternion next, float seconds)
    {
        if (door.world.hero is not { } player || player.Object.Get<Walker>() is not { Enabled: true } legs) return;
        Vector3 fromHinge = player.Transform.Position - door.Transform.Position, way = (Vector3.Transform(fromHinge, TurnTo(next)) - fromHinge) with { Y = 0 };
        if (way.LengthSquared() > 0) legs.Move(Vector3.Normalize(way) * (StepsBack * seconds), seconds);
    }

    /// <summary>Something that does not give way reaches into where it would be.</summary>
    public bool WallDetected(Quaternion there)
    {
        if (Panel is not { Mesh: { } mesh } view) return false;
        Transform hinge = door.Transform;
        Quaternion turn = TurnTo(there);
        Vector3 size = mesh.Bounds.Size, middle = view.Transform.PointToWorld(mesh.Bounds.Center + new Vector3(0, size.Y * Lowest / 2, 0));
        size = Vector3.Max(size * new Vector3(1, 1 - Lowest, 1) - new Vector3(2 * Slack), new Vector3(Slack));
        var solid = new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: door.car);
        int count = door.Stage.Physics.OverlapBox(hinge.Position + Vector3.Transform(middle - hinge.Position, turn), size, turn * view.Transform.Rotation, solid, found);
        for (int i = 0; i < count; i++)
            if (found[i] is not Walker && found[i].Body is null or { Mass: > Heavy })
                return true;
        return false;
    }

    MeshView? Panel => door.Object.GetInTree<MeshView>();

    /// <summary>Round the hinge, from how it hangs now.</summary>
    Quaternion TurnTo(Quaternion there)
    {
        Quaternion frame = door.Transform.Rotation * Quaternion.Inverse(door.Transform.LocalRotation);
        return frame * there * Quaternion.Inverse(door.Transform.LocalRotation) * Quaternion.Inverse(frame);
    }

    bool Touches(HeroEntity player, MeshView view, Bounds panel, Quaternion turned)
    {
        Vector3 hinge = door.Transform.Position;
        // Turning him back round the hinge is the same as turning the door towards him.
        Quaternion back = Quaternion.Inverse(TurnTo(turned));
        foreach (float height in heights)
        {
            Vector3 place = hinge + Vector3.Transform(player.Transform.Position + height * Vector3.UnitY - hinge, back), at = view.Transform.PointToLocal(place);
            if (Vector3.DistanceSquared(at, Vector3.Clamp(at, panel.Min, panel.Max)) < Waist * Waist) return true;
        }
        return false;
    }
}
