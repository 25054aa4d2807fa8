namespace Kestrum;

/// <summary>Something soft that costs a player speed and time when he drives through it.</summary>
public sealed class CollisionWall : Component, ITriggerEnter
{
    /// <summary>In newton seconds: what it takes from a car.</summary>
    public float resistance = 1500;

    public event Action<CollisionWall, IMiniGamePlayer>? OnPlayerCollided;

    public void TriggerEnter(Collider other)
    {
        if (other.IsTrigger || other.Object.GetUpwards<RegattaPlayer>() is not { HasAuthority: true } player) return;
        if (player.Object.Get<Quorv_CarController>() is { } car) car.BeHeldBack(resistance);
        OnPlayerCollided?.Invoke(this, player);
    }
}
