using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Get used to another light within a moment, as on the way out of a dark room. After a jump they are used to it already.</summary>
sealed class Eyes
{
    const float FarthestStep = 3, Seconds = 0.35f;

    float exposure;
    Vector3 place;
    double lastTime = double.NegativeInfinity;

    public float Adapt(Camera camera, float wanted)
    {
        double now = camera.Stage.Clock.RealSeconds;
        Vector3 at = camera.Transform.Position;
        bool isElsewhere = now - lastTime > 1 || Vector3.Distance(place, at) > FarthestStep;
        exposure = isElsewhere ? wanted : wanted + (exposure - wanted) * MathF.Exp(-(float)(now - lastTime) / Seconds);
        (place, lastTime) = (at, now);
        return exposure;
    }
}
