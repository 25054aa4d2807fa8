namespace Kestrum;

/// <summary>Lets a door, a hood or a lid tremble on its hinge, a little way open and back, wherever it stands.</summary>
public sealed class ShakingCarPart : Component
{
    const float TremblesPerSecond = 11;

    /// <summary>The hinge; turning about it opens.</summary>
    public Vector3 axis = Vector3.UnitX;

    /// <summary>In degrees, at the softest and at the loudest.</summary>
    public Vector2 minMax = new(0, 1);

    [NotAuthored] public float magnitude;

    Quaternion currentAngles, shaken;
    float phase;
    bool isShaken;

    public void Shake(float fades, float seconds)
    {
        if (magnitude <= 0 || !Object.ActiveInTree) return;
        magnitude = MathF.Max(magnitude - fades * seconds, 0);
        if (magnitude <= 0.01f)
        {
            Rest();
            return;
        }
        // Somebody opened or closed it meanwhile.
        if (!isShaken || Transform.LocalRotation != shaken) currentAngles = Transform.LocalRotation;
        phase += seconds * TremblesPerSecond;
        float degrees = float.Lerp(minMax.X, minMax.Y, magnitude) * MathF.Abs(MathF.Sin(phase * MathF.PI));
        Transform.LocalRotation = shaken = Quaternion.Normalize(currentAngles * Quaternion.CreateFromAxisAngle(axis, degrees * MathF.PI / 180));
        (shaken, isShaken) = (Transform.LocalRotation, true);
    }

    public void Rest()
    {
        magnitude = 0;
        if (isShaken && Transform.LocalRotation == shaken) Transform.LocalRotation = currentAngles;
        isShaken = false;
    }
}
