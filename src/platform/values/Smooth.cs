using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Values that follow a target without overshoot, alike at any frame rate.</summary>
public static class Smooth
{
    /// <summary>Arrives after about twice the time. The velocity belongs to the value: keep it from call to call.</summary>
    public static float Damp(float current, float target, ref float velocity, float time, float seconds)
    {
        if (seconds <= 0) return current;
        float rate = 2 / MathF.Max(time, 0.0001f);
        float x = rate * seconds;
        // Close to e^-x, and never above 1 however long the frame.
        float rest = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        float away = current - target;
        float push = (velocity + rate * away) * seconds;
        velocity = (velocity - rate * push) * rest;
        float next = target + (away + push) * rest;
        if (target - current > 0 != next > target) return next;
        velocity = 0;
        return target;
    }

    /// <summary>In degrees, the shortest way round.</summary>
    public static float DampAngle(float current, float target, ref float velocity, float time, float seconds) =>
        Damp(current, current + AngleBetween(current, target), ref velocity, time, seconds);

    /// <summary>How far to turn from one angle to the other, from -180 to 180 degrees.</summary>
    public static float AngleBetween(float from, float to)
    {
        float turn = (to - from) % 360;
        return turn > 180 ? turn - 360 : turn <= -180 ? turn + 360 : turn;
    }

    public static float Towards(float current, float target, float step) =>
        MathF.Abs(target - current) <= step ? target : current + MathF.CopySign(step, target - current);

    /// <summary>A share of the way for this frame, so that the value closes in at a rate of so much a second.</summary>
    public static float Ease(float current, float target, float rate, float seconds) =>
        current + (target - current) * Math.Clamp(rate * seconds, 0, 1);

    public static Vector3 Ease(Vector3 current, Vector3 target, float rate, float seconds) =>
        Vector3.Lerp(current, target, Math.Clamp(rate * seconds, 0, 1));
}
