namespace Kestrum;

/// <summary>The main component of something that a <see cref="Pool"/> hands out and takes back.</summary>
public interface IPoolItem
{
    string PoolId { get; set; }

    void OffForPool();
    void OnFromPool();
}
