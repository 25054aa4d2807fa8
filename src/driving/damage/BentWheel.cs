namespace Kestrum;

/// <summary>What hits do to one wheel: it is pushed out of its place, leans with it, and at last comes off.</summary>
sealed class BentWheel(Quorv_WheelCollider wheel)
{
    const float LeansBy = 60, FurthestLean = 9; // degrees for each metre out of its place
    const float PullsFrom = 0.02f; // metres out of its place

    Vector3 place, pushed, shown;
    float lean;
    bool isBent;

    public Transform Place => wheel.Transform;
    public bool Pulls => isBent && shown.LengthSquared() > PullsFrom * PullsFrom;
    public bool Shows(SceneObject thing) => wheel.Shows(thing);

    /// <summary>The push is what arrives where it is hit fully. 0 as the most is no limit.</summary>
    public void Hit(Vector3 point, Vector3 push, float radius, float most, bool comesOff)
    {
        if (!wheel.WheelCollider.Enabled) return;
        float distance = Vector3.Distance(wheel.WheelCollider.Bounds.ClosestPoint(point), point);
        if (distance > radius) return;
        if (!isBent) (place, lean, pushed, shown) = (wheel.Transform.LocalPosition, wheel.camber, default, default);
        isBent = true;

        pushed += wheel.Object.Parent!.Transform.DirectionToLocal(push) * (1 - distance / radius);
        if (most <= 0) return;
        if (pushed.Length() > most) pushed = Vector3.Normalize(pushed) * most;
        if (comesOff && pushed.Length() > most / 2) wheel.Detach();
    }

    public void Deform(float share)
    {
        if (!isBent) return;
        shown = Vector3.Lerp(shown, pushed, share);
        wheel.Transform.LocalPosition = place + shown;
        wheel.camber = lean + MathF.Min(shown.Length() * LeansBy, FurthestLean);
    }

    public void Repair()
    {
        wheel.Attach();
        wheel.Inflate();
        if (isBent) (wheel.Transform.LocalPosition, wheel.camber) = (place, lean);
        isBent = false;
    }
}
