namespace Kestrum;

/// <summary>Never quite as loud as the last time, as nobody hits the same way twice.</summary>
public class RandomVolumeSound : LoopSound
{
    /// <summary>From, to; multiplied with the volume.</summary>
    [Authored, Limits(0, 10)] protected Vector2 _volumeLimits = Vector2.One;

    public override float NextVolume() => Between(_volumeLimits);

    protected static float Between(Vector2 limits) => limits.X + (limits.Y - limits.X) * Random.Shared.NextSingle();
}
