/*
 * Plays the burst of one snowball and then gives itself back to its pool. Activate places it,
 * throws the pieces and starts Hide; after the delay ResetSnowball restores it and the pool takes
 * it. SetPool must have been called before that.
 */
namespace Kestrum;

/// <summary>Lumps and a white cloud, for three seconds.</summary>
public sealed class BrokenSnowball : BrokenPieces
{
    const float HideDelay = 3;

    Routine? hiding;
    SnowballPool? _pool;

    public Particles snowballParticles = null!;

    public void SetPool(SnowballPool pool) => _pool = pool;

    public void Activate(Vector3 position, Quaternion rotation, float force, float radius)
    {
        hiding?.Stop();
        // The explosion starts from Transform.Position, so the place must be set first.
        Transform.SetPose(position, rotation);
        Object.Active = true;
        AddExplosionForce(force, radius, 0, ForceKind.Impulse);
        if (!snowballParticles.IsPlaying) snowballParticles.Play();
        hiding = StartRoutine(Hide());
    }

    public void ResetSnowball()
    {
        hiding?.Stop();
        hiding = null;
        snowballParticles.Stop();
        snowballParticles.Clear();
        // Also stops the longer ClearAway timer of the base, which has not run out after three
        // seconds.
        ResetPieces();
        Object.Active = false;
    }

    IEnumerator<Wait> Hide()
    {
        yield return Wait.Seconds(HideDelay);
        // Forgotten first, so that ResetSnowball does not stop the very routine that has yet to
        // return this to the pool.
        hiding = null;
        ResetSnowball();
        _pool!.ReturnBrokenSnowball(this);
    }
}
