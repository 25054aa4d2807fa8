namespace Kestrum;

/// <summary>What hits do to one wheel: it is pushed out of its place, leans, and at last comes off.</summary>
sealed class BentWheel(Quorv_WheelCollider wheel)
{
    const float PushedBy = 0.02f, LeansBy = 2.5f; // metres and degrees for each unit of force
    const float FurthestLean = 9;
    const float FurthestIn = 0.1f; // then the tyre rubs on the sheet metal

    Vector3 place;
    float lean, taken;
    bool isBent;

    public bool Shows(SceneObject thing) => wheel.Shows(thing);

    public void Hit(Vector3 point, Vector3 way, float force, float radius, float comesOffAt)
    {
        float distance = Vector3.Distance(wheel.WheelCollider.Bounds.ClosestPoint(point), point);
        if (distance >= radius || !wheel.WheelCollider.Enabled) return;
        if (!isBent) (place, lean) = (wheel.Transform.LocalPosition, wheel.camber);
        isBent = true;

        float share = force * (1 - distance / radius);
        Vector3 pushed = wheel.Transform.LocalPosition - place + wheel.Object.Parent!.Transform.DirectionToLocal(way) * (share * PushedBy);
        if ((taken += share * PushedBy) > comesOffAt)
        {
            wheel.Detach();
            return;
        }
        wheel.Transform.LocalPosition = place + (pushed.Length() > FurthestIn ? Vector3.Normalize(pushed) * FurthestIn : pushed);
        wheel.camber = Math.Clamp(wheel.camber + share * LeansBy, -FurthestLean, FurthestLean);
    }

    public void Repair()
    {
        wheel.Attach();
        wheel.Inflate();
        if (isBent) (wheel.Transform.LocalPosition, wheel.camber) = (place, lean);
        isBent = false;
        taken = 0;
    }
}
