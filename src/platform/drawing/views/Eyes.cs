using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Tell how much the camera is inside, 0 to 1. They get used to another light within a moment, as on the way out of a dark room. After a jump they are used to it already.</summary>
sealed class Eyes
{
    const float FarthestStep = 3, Seconds = 0.35f;

    float inside;
    Vector3 place;
    double lastTime = double.NegativeInfinity;

    public float Adapt(Camera camera, bool isInside)
    {
        double now = camera.Stage.Clock.RealSeconds;
        Vector3 at = camera.Transform.Position;
        bool isElsewhere = now - lastTime > 1 || Vector3.Distance(place, at) > FarthestStep;
        float wanted = isInside ? 1 : 0;
        inside = isElsewhere ? wanted : wanted + (inside - wanted) * MathF.Exp(-(float)(now - lastTime) / Seconds);
        (place, lastTime) = (at, now);
        return inside;
    }
}
