namespace Kestrum;

/// <summary>
/// Where a big thing can be let go, so that it does not end up inside a car or a wall: as it is held, or drawn back a bit
/// towards whoever holds it.
/// </summary>
static class DropRoom
{
    const float Step = 0.2f, Squeeze = 0.85f, WayOfThrow = 0.8f, BeforeHisFeet = 0.3f;
    const int Steps = 8;

    static readonly LayerMask solid = LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain, Layer.CarBody, Layer.CarPart, Layer.Wheel);
    static readonly LayerMask insideCars = LayerMask.Of(Layer.Interface);
    static readonly Collider[] found = new Collider[1];

    /// <summary>Things that fall into a car are hard to find again.</summary>
    public static bool IsAtCar(Physics physics, Vector3 place, Vector3 way, float length) =>
        physics.OverlapSphere(place, 0.05f, insideCars, found) > 0 || physics.Ray(place, way, length, insideCars, out _);

    /// <summary>Puts it there. True when there is even room to throw it.</summary>
    public static bool MakeFor(Entity part, Transform holder)
    {
        if (part.Object.GetInTree<MeshView>()?.Mesh is not { } mesh) return true;
        Physics physics = part.Stage.Physics;
        var what = new HitFilter(solid, WithTriggers: false, Except: part.Object);
        Transform place = part.Transform;
        Vector3 size = mesh.Bounds.Size * Squeeze, middle = place.PointToWorld(mesh.Bounds.Center), back = -holder.Forward * Step;
        for (int i = 0; i <= Steps; i++)
        {
            if (physics.OverlapBox(middle + back * i, size, place.Rotation, what, found) + physics.OverlapBox(middle + back * i, size, place.Rotation, insideCars, found) > 0) continue;
            place.Position += back * i;
            if (IsAtCar(physics, middle + back * i, holder.Forward, 2 * WayOfThrow))
            {
                // From the side of the car it would slide under that.
                float ahead = Vector3.Dot(middle + back * i - holder.Position, holder.Forward);
                if (ahead > BeforeHisFeet) place.Position -= holder.Forward * (ahead - BeforeHisFeet);
                return false;
            }
            return i == 0 && !physics.BoxCast(middle, size, place.Rotation, holder.Forward, WayOfThrow, what, out _);
        }
        return false;
    }
}
