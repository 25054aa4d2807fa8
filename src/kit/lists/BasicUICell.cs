namespace Kestrum;

/// <summary>A cell of a list; a pool hands it out and takes it back.</summary>
public class BasicUICell : Component, IPoolItem
{
    [NotAuthored] public virtual string ID { get; set; } = "";
    [NotAuthored] public virtual int IntID { get; set; }
    [NotAuthored] public virtual string PoolId { get; set; } = "";

    public virtual void OffForPool() => Object.Active = false;
    public virtual void OnFromPool() => Object.Active = true;
}
