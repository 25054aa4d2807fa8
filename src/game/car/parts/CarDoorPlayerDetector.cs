namespace Kestrum;

/// <summary>Keeps a door from swinging through the player.</summary>
sealed class CarDoorPlayerDetector(CarDoor door)
{
    const float Body = 0.2f;

    static readonly float[] heights = [0.5f, 1, 1.5f];

    /// <summary>It would touch him there, and does not do so already.</summary>
    public bool PlayerDetected(Quaternion next) =>
        door.world.hero is { state.flags.IsInCar: false } player && door.Object.GetInTree<MeshView>() is { Mesh: { } mesh } view
        && Touches(player, view, mesh.Bounds, next) && !Touches(player, view, mesh.Bounds, door.Transform.LocalRotation);

    bool Touches(HeroEntity player, MeshView view, Bounds panel, Quaternion turned)
    {
        Transform hinge = door.Transform;
        // Turning him back round the hinge is the same as turning the door towards him.
        Quaternion frame = hinge.Rotation * Quaternion.Inverse(hinge.LocalRotation), back = frame * hinge.LocalRotation * Quaternion.Inverse(turned) * Quaternion.Inverse(frame);
        foreach (float height in heights)
        {
            Vector3 place = hinge.Position + Vector3.Transform(player.Transform.Position + height * Vector3.UnitY - hinge.Position, back), at = view.Transform.PointToLocal(place);
            if (Vector3.DistanceSquared(at, Vector3.Clamp(at, panel.Min, panel.Max)) < Body * Body) return true;
        }
        return false;
    }
}
