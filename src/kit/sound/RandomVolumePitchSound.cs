namespace Kestrum;

/// <summary>Neither as loud nor as high as the last time.</summary>
public class RandomVolumePitchSound : RandomVolumeSound
{
    [Authored, Limits(0.1f, 10)] protected Vector2 _pitchLimits = Vector2.One;

    public override float NextPitch() => Between(_pitchLimits);
}
