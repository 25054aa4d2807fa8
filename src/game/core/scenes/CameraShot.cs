namespace Kestrum;

/// <summary>One piece of a film, seen from the place that it shows.</summary>
[Authored]
public sealed class CameraShot
{
    public Vector3 from, to, looksAt, looksAtLast;
    public float seconds = 4, fieldOfView = 40;

    public void Show(VirtualCamera camera, Transform around, float time)
    {
        float share = Ease.InOutSine.At(Math.Clamp(time / seconds, 0, 1));
        Vector3 place = around.PointToWorld(Vector3.Lerp(from, to, share)), seen = around.PointToWorld(Vector3.Lerp(looksAt, looksAtLast, share));
        camera.FieldOfView = fieldOfView;
        camera.Transform.SetPose(place, (seen - place).LookRotation());
    }
}
