namespace Kestrum;

public sealed partial class NpcController
{
    const float HandsOver = 0.4f;

    static readonly Vector3 beforeHisChest = new(0, 1.1f, 0.3f);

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
        item.PlaceAnimated(Transform, beforeHisChest, Vector3.Zero, HandsOver);
        StartRoutine(PutAway(item.Object));
    }

    /// <summary>He has no use for them any more.</summary>
    public void RemoveAllItems()
    {
        foreach (PlaceableProp item in items)
            if (item.IsAlive())
                item.Object.Destroy();
        items.Clear();
    }

    static IEnumerator<Wait> PutAway(SceneObject item)
    {
        yield return Wait.Seconds(2 * HandsOver);
        item.Active = false;
    }
}
