namespace Kestrum;

/// <summary>Finds room on the workshop's floor as it is now, with the car and all else that stands or lies there.</summary>
static class FreeFloor
{
    const float Step = 0.25f, AboveFloor = 0.02f;

    /// <summary>In meters, to what is above it: below a car nobody finds a thing.</summary>
    const float Open = 1.2f;

    /// <summary>In meters, of somebody who stands there.</summary>
    const float Tall = 2, Wide = 0.5f;

    /// <summary>What comes and goes, such as a car that has been raised since the floor was looked at.</summary>
    static readonly LayerMask movable = LayerMask.Of(Layer.CarBody, Layer.CarPart, Layer.BrokenPart, Layer.Wheel);

    static readonly LayerMask solid = LayerMask.Of(Layer.Default, Layer.Ground, Layer.Interface, Layer.CarBody, Layer.CarPart, Layer.BrokenPart, Layer.Wheel);
    static readonly Collider[] found = new Collider[1];

    public static bool HasRoomToStand(Vector3 place, Physics physics) =>
        physics.OverlapBox(place + (AboveFloor + Tall / 2) * Vector3.UnitY, new Vector3(Wide, Tall, Wide), Quaternion.Identity, new HitFilter(movable, WithTriggers: false), found) == 0;

    /// <summary>Where the part always lies, or as near to that as there is room.</summary>
    /// <param name="home">Where cars stand.</param>
    public static Vector3 FindFor(MainCarPart part, Transform place, Transform home, List<FloorArea> areas)
    {
        if (part.Object.GetInTree<MeshView>()?.Mesh is not { Bounds: var bounds }) return place.Position;
        var what = new HitFilter(solid, WithTriggers: false, Except: part.Object);
        // Parts lie at right angles to the place of the car.
        Vector3 size = Vector3.Abs(Vector3.Transform(bounds.Size, Quaternion.Conjugate(home.Rotation) * place.Rotation));
        Vector3 toBottom = Vector3.Transform(bounds.Center, place.Rotation) - size.Y / 2 * Vector3.UnitY, always = place.Position + toBottom;
        if (IsFree(always)) return place.Position;

        (Vector3 best, float nearest) = (always, float.MaxValue);
        foreach (FloorArea area in areas)
            for (float x = area.from.X + size.X / 2; x <= area.to.X - size.X / 2; x += Step)
                for (float z = area.from.Y + size.Z / 2; z <= area.to.Y - size.Z / 2; z += Step)
                {
                    Vector3 bottom = home.PointToWorld(new Vector3(x, area.height, z));
                    float way = Vector3.DistanceSquared(bottom, always);
                    if (way < nearest && IsFree(bottom)) (best, nearest) = (bottom, way);
                }
        return best - toBottom;

        bool IsFree(Vector3 bottom) => part.Stage.Physics.OverlapBox(bottom + (AboveFloor + Open / 2) * Vector3.UnitY, size with { Y = Open }, home.Rotation, what, found) == 0;
    }
}
