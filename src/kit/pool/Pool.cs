namespace Kestrum;

/// <summary>Copies of one template that are used again and again, such as the cells of a list.</summary>
[Authored]
public sealed class Pool
{
    [Authored] string id = "";

    /// <summary>So many are made at first, and again whenever none is left.</summary>
    [Authored] int startCount = 1;
    [Authored] Template template = null!;
    [Authored] SceneObject parent = null!;

    readonly List<IPoolItem> stored = new(10);

    public Pool() { }

    public Pool(string id, int startCount, Template template, SceneObject parent) =>
        (this.id, this.startCount, this.template, this.parent) = (id, startCount, template, parent);

    public void Init() => Spawn(startCount);

    public void Spawn(int count)
    {
        for (int i = 0; i < count; i++)
        {
            IPoolItem item = template.Spawn<IPoolItem>(parent)
                ?? throw new InvalidOperationException($"pool '{id}': the root of '{template.Path}' has no component that can be pooled");
            item.OffForPool();
            item.PoolId = id;
            stored.Add(item);
        }
    }

    public IPoolItem GetOne()
    {
        if (stored.Count == 0) Spawn(Math.Max(startCount, 1));
        IPoolItem last = stored[^1];
        stored.RemoveAt(stored.Count - 1);
        last.OnFromPool();
        return last;
    }

    public void Return(IPoolItem item)
    {
        // Lists hand back cells that they hid before; stored twice, two owners would get the same one.
        if (stored.Contains(item)) return;
        item.OffForPool();
        stored.Add(item);
    }

    /// <summary>Lists that draw from several pools offer a cell to each; only its own takes it.</summary>
    public void ReturnIfMatchingId(IPoolItem item)
    {
        if (item.PoolId == id) Return(item);
    }
}
