/*
 * Jolts the camera by writing its local pose at a fixed rhythm from one routine, which Play
 * replaces and Stop ends. The local pose belongs to the shake, which ends it at zero, so the
 * camera's placing must come from its parent.
 */
namespace Kestrum;

[Authored]
public struct CameraShakeArgs
{
    /// <summary>How far it jumps, how often a second, and how long.</summary>
    public float forceDefault, freqDefault, durationDefault;
}

/// <summary>Shakes a camera that keeps looking where its parent looks.</summary>
public class CameraShaker : Component
{
    const float LeastForce = 0.2f, LooksAhead = 100;

    [Authored] CameraShakeArgs defaultArgs = new() { forceDefault = 0.05f, freqDefault = 25, durationDefault = 0.4f };

    Routine? working;

    public virtual void Play(CameraShakeArgs args)
    {
        Stop();
        working = StartRoutine(Shake(args));
    }

    public virtual void PlayDefault() => Play(defaultArgs);
    public virtual void Stop() => working?.Stop();

    IEnumerator<Wait> Shake(CameraShakeArgs args)
    {
        float step = 1 / args.freqDefault;
        for (float elapsed = 0; elapsed <= args.durationDefault; elapsed += step)
        {
            // Force falls to a fifth over the first half and stays there: with the defaults, 0.1 s
            // in, it is 0.05 * 0.6 = 0.03.
            float force = args.forceDefault * float.Lerp(1, LeastForce, Math.Clamp(elapsed / (args.durationDefault / 2), 0, 1));
            (float sin, float cos) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
            // The square root spreads the jumps evenly over the disc; without it they would crowd
            // round the middle.
            var offset = new Vector3(cos, sin, 0) * (force * MathF.Sqrt(Random.Shared.NextSingle()));
            // Taking the offset away again aims at one fixed point 100 ahead of the parent, so
            // what is far off hardly moves.
            Transform.SetLocalPose(offset, (new Vector3(0, 0, LooksAhead) - offset).LookRotation());
            yield return Wait.Seconds(step);
        }
        yield return Wait.Frame;
        Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
    }
}
