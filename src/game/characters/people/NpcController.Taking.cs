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
        // Nobody throws what hangs in his hand.
        bool isFar = item.Object.Parent == null && Vector3.Distance(item.Transform.Position, Transform.Position) > ArmsLength;
        item.LetGo();
        item.TurnOffPhysics(); // nobody takes it back
        item.Object.SetParent(Object); // or is led to it
        StartRoutine(PutAway(item.Transform, isFar ? ComesFlying : HandsOver, isFar ? OverCars : 0));
    }

    /// <summary>He has no use for them any more.</summary>
    public void RemoveAllItems()
    {
        foreach (PlaceableProp item in items)
            if (item.IsAlive())
                item.Object.Destroy();
        items.Clear();
    }

    /// <summary>It gets smaller on its way, so that it neither goes through him nor hangs in the air before him.</summary>
    static IEnumerator<Wait> PutAway(Transform item, float seconds, float over)
    {
        (Vector3 start, Vector3 size) = (item.LocalPosition, item.LocalScale);
        Vector3 side = start with { Y = 0 }, to = (side.LengthSquared() > 0.01f ? Vector3.Normalize(side) : Vector3.UnitZ) * Girth + Chest * Vector3.UnitY;
        for (float share = 0; share < 1; share += Stage.Current.Clock.FrameSeconds / seconds)
        {
            item.LocalPosition = Vector3.Lerp(start, to, share) + 4 * over * share * (1 - share) * Vector3.UnitY;
            item.LocalScale = size * (1 - share * share);
            yield return Wait.Frame;
        }
        item.Object.Active = false;
    }
}
