namespace Kestrum;

public sealed partial class NpcController
{
    const float HandsOver = 0.4f, ComesFlying = 0.8f; // seconds
    const float ArmsLength = 2, OverCars = 1.5f; // metres
    const float Chest = 1.1f, Girth = 0.25f; // metres

    readonly List<PlaceableProp> items = [];

    /// <summary>The name ids of what he waits for at this time.</summary>
    public List<string> acceptedItems { get; } = [];

    public bool CanTakeItem(string nameId) => acceptedItems.Contains(nameId);

    /// <summary>How many he was given.</summary>
    public int CountItems(string nameId) => items.Count(item => item.IsAlive() && item.Object.Get<Entity>()?.nameId == nameId);

    /// <summary>It goes from hand to hand and is his from now on.</summary>
    public void TakeItem(PlaceableProp item)
    {
        items.Add(item);
        bool isFar = Vector3.Distance(item.Transform.Position, Transform.Position) > ArmsLength;
        float seconds = isFar ? ComesFlying : HandsOver;
        item.Object.SetParent(Object); // nobody is led to it any more
        item.PlaceAnimated(Transform, BeforeHim(item), Vector3.Zero, seconds, isFar ? OverCars : 0);
        StartRoutine(PutAway(item.Object, seconds + HandsOver));
    }

    /// <summary>On the side from which it comes, so that it never goes through him.</summary>
    Vector3 BeforeHim(PlaceableProp item)
    {
        Vector3 side = Transform.PointToLocal(item.Transform.Position) with { Y = 0 };
        side = side.LengthSquared() > 0.01f ? Vector3.Normalize(side) : Vector3.UnitZ;
        Vector3 size = item.Object.Get<BoxCollider>()?.Size ?? default;
        return side * (Girth + MathF.Max(size.X, size.Z) / 2) + Chest * Vector3.UnitY;
    }

    /// <summary>He has no use for them any more.</summary>
    public void RemoveAllItems()
    {
        foreach (PlaceableProp item in items)
            if (item.IsAlive())
                item.Object.Destroy();
        items.Clear();
    }

    static IEnumerator<Wait> PutAway(SceneObject item, float later)
    {
        yield return Wait.Seconds(later);
        item.Active = false;
    }
}
