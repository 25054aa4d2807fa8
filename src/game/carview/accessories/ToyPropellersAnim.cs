namespace Kestrum;

[Authored]
public sealed class ToyPropellerInfo
{
    public SceneObject transform = null!;
    public Vector3 rotationAxis = Vector3.UnitY;
}

/// <summary>Rotors of a toy; they take the wind of driving for their own.</summary>
public sealed class ToyPropellersAnim : Component, ILateFrame
{
    const float FramesPerSecond = 60, FastestCar = 100;

    /// <summary>Degrees a frame while the car stands.</summary>
    public float rotationSpeed = 1.5f;

    /// <summary>Meters a second of the car that add one degree a frame.</summary>
    public float dampingCarSpeed = 2;

    public List<ToyPropellerInfo> propellers = [];

    Vector3? place;

    public void LateFrame(float seconds)
    {
        if (seconds <= 0) return;
        Vector3 now = Transform.Position;
        float speed = MathF.Min(Vector3.Distance(place ?? now, now) / seconds, FastestCar);
        place = now;
        float degrees = (rotationSpeed + speed / dampingCarSpeed) * FramesPerSecond * seconds;
        foreach (ToyPropellerInfo propeller in propellers)
            propeller.transform.Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(propeller.rotationAxis, degrees * MathF.PI / 180);
    }

    protected override void OnDisabled() => place = null;
}
