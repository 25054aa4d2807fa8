/*
 * Keeps the visible wheel of a trailer where its physics wheel is, and rolls it along.
 */
namespace Kestrum;

[Authored]
public sealed class TrailerWheel
{
    public Wheel wheelCollider = null!;
    public Transform wheelModel = null!;

    float turned;

    internal void Show(float seconds)
    {
        // Rpm times 6 is degrees a second: 60 rpm for 0.1 s adds 36.
        turned = (turned + wheelCollider.Rpm * 6 * seconds) % 360;
        wheelModel.SetPose(wheelCollider.Center, wheelCollider.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, turned * (MathF.PI / 180)));
    }
}
