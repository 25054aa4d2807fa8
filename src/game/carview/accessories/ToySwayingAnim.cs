namespace Kestrum;

/// <summary>Lets a toy's head nod on its spring, or a flower lean, as long as it is there.</summary>
public class ToySwayingAnim : Component, ILateFrame
{
    /// <summary>To each side, in degrees.</summary>
    public float swayX, swayY, swayZ;

    /// <summary>Sways a second, and how much faster each way goes than that.</summary>
    public float rotationSpeed = 1, multiplierX = 1, multiplierY = 1, multiplierZ = 1;

    /// <summary>Up and down, in meters, and how often.</summary>
    public float springY, springSpeed = 1;

    public SceneObject? root;

    Vector3 restAngles, restPosition, phase;

    public void LateFrame(float seconds) => Animate((float)(Stage.Clock.Seconds % 3600));

    protected override void OnCreated()
    {
        root ??= Object;
        (restAngles, restPosition) = (root.Transform.LocalAngles, root.Transform.LocalPosition);
        phase = new Vector3(Random.Shared.NextSingle(), Random.Shared.NextSingle(), Random.Shared.NextSingle()) * MathF.Tau;
    }

    protected virtual void Animate(float time)
    {
        var sway = new Vector3(swayX * Wave(time * rotationSpeed * multiplierX + phase.X), swayY * Wave(time * rotationSpeed * multiplierY + phase.Y), swayZ * Wave(time * rotationSpeed * multiplierZ + phase.Z));
        root!.Transform.LocalAngles = restAngles + sway;
        if (springY != 0) root.Transform.LocalPosition = restPosition with { Y = restPosition.Y + springY * Wave(time * springSpeed) };
    }

    /// <summary>Between -1 and 1 and back within two seconds, slowing down at the ends as a spring does.</summary>
    static float Wave(float time) => -MathF.Cos(time * MathF.PI);
}
