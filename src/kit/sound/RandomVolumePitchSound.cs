using System.Numerics;

namespace Kestrum;

/// <summary>Neither as loud nor as high as the last time. Its own volume counts twice: leave it at 1 and set the limits.</summary>
public class RandomVolumePitchSound : RandomVolumeSound
{
    [Authored, Limits(0.1f, 10)] protected Vector2 _pitchLimits = Vector2.One;

    public override PlayingSound? Play() => SoundManager.Inst?.Play(this, false, volume * Between(_volumeLimits), Between(_pitchLimits));
}
