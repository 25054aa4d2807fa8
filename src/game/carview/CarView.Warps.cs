/*
 * Moves the car's body at once and leaves it without speed, at a given pose or on the ground
 * beneath it.
 */
namespace Kestrum;

/// <summary>Puts the car elsewhere in no time.</summary>
public sealed partial class CarView
{
    const float AboveGround = 0.01f, FarthestGround = 32;

    public void WarpNow(Transform point) => WarpNow(point.Position, point.Rotation);

    public void WarpNow(Vector3 position, Quaternion rotation)
    {
        Rb.Velocity = Rb.TurningVelocity = Vector3.Zero;
        Rb.Warp(position, rotation);
    }

    public void TryWarpToGround()
    {
        // Starting 1 above the car's origin, the ray reaches 31 below it; on a miss the car stays
        // put.
        if (!Stage.Physics.Ray(Transform.Position + Vector3.UnitY, -Vector3.UnitY, FarthestGround, new HitFilter(GameConstants.GroundMask, WithTriggers: false, Except: Object), out Hit hit))
        {
            Clog.LogError("[Car] RAYCAST DID NOT hit ground");
            return;
        }
        // Keeps the heading but drops pitch and roll.
        WarpNow(hit.Point + Vector3.UnitY * AboveGround, Transform.Forward.XZPlane().LookRotation());
    }
}
