/*
 * A ball that is taken from a pile, thrown, and replaced by a burst where it hits. TakenBy arms
 * it, Use and Throw send it off, and ContactBegin fetches a BrokenSnowball from the pool, returns
 * the ball and tells whoever was hit. SetPool must come before the first hit.
 */
namespace Kestrum;

/// <summary>Bursts on whatever it hits first, and whoever was hit shows it.</summary>
public sealed class Snowball : Tool, IContactBegin
{
    [Handed] readonly IWithSounds world = null!;
    SnowballPool? _pool;
    /// <summary>
    /// True from the taking until the return to the pool; a ball that merely lies in the pile does
    /// not burst.
    /// </summary>
    bool _isLoaded;

    public float explosionForce = 1, explosionRadius = 1;

    public override bool CanPutDown => false;
    public override bool IsForFun => true;

    public void SetPool(SnowballPool pool) => _pool = pool;

    public override void TakenBy(HeroEntity player) => _isLoaded = true;
    public override void Use(PlayerController player) => player.Hands.CommandDrop();
    public override void Throw() => prop.Fling();

    public void ContactBegin(Contact contact)
    {
        if (!_isLoaded || prop.isHeld || contact.Other.Object.GetUpwards<PlayerController>() != null) return;
        world.asmSounds?.PlaySnowball();
        Vector3 point = contact.Points.Length > 0 ? contact.Points[0] : Transform.Position;
        BrokenSnowball burst = _pool!.GetBrokenSnowball(point, Angles.LookAlong(-contact.Normal));
        burst.Activate(point, burst.Transform.Rotation, explosionForce, explosionRadius);
        // Disarms the ball too, so a further contact of the same throw makes no second burst.
        ReturnToPool();
        contact.Other.Object.GetUpwards<NpcController>()?.HitBySnowball(point);
        contact.Other.Object.GetUpwards<Passerby>()?.HitBySnowball(point);
    }

    public void ReturnToPool()
    {
        _isLoaded = false;
        _pool!.ReturnSnowball(this);
    }
}
