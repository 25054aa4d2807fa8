/*
 * Draws one bay for each order and keeps the chosen bay, the highlight and the details panel in
 * step. Open stores the world that the other methods read, so it has to come first; it then lets
 * Refresh build and fill the bays. Focus changes and presses lead to Choose, except that a press
 * on the chosen bay raises Confirmed while the focus is visible. Close ends the listening that
 * Open began.
 */
namespace Kestrum;

/// <summary>The order map: two rows of numbered bays, and between them a floor line that follows the player along the first row, then along the second.</summary>
public sealed class RepairOrdersSelectUI : Component
{
    [Authored] Template bay = null!;
    [Authored] SceneObject ordersPickUpMap = null!;

    /// <summary>From one to the next along the line, and across it.</summary>
    [Authored] Vector2 bayStep;

    /// <summary>The line along each row, as far as the way is open.</summary>
    [Authored] List<Image> ways = [];
    /// <summary>
    /// Needs an entry for the type of each order, since a missing key throws while the bays are
    /// filled.
    /// </summary>
    [Authored] Dictionary<StepType, Sprite> icons = [];
    [Authored] Color notCompleteColor, penaltyColor, onTimeColor, bonusColor;
    [Authored] StatsUIUpdater owned = null!;

    public OrderDetailsUI details = null!;
    public MyButton btnClose = null!;

    readonly List<OrderMapUIElement> ordersElements = [];
    GameWorld world = null!;

    /// <summary>Raised with the number of the order.</summary>
    public event Action<int>? Confirmed;

    public int ChosenIndex { get; private set; }

    public void Open(GameWorld world, int chosen)
    {
        this.world = world;
        Object.Active = true;
        owned.Init(world);
        ChosenIndex = chosen;
        Refresh();
        // Taking the handler off first leaves one subscription even when Open runs twice without a
        // Close.
        Stage.Interface.Focus.Changed -= OnFocus;
        Stage.Interface.Focus.Changed += OnFocus;
        Stage.Interface.Focus.Take(ordersElements[chosen].Object.Get<Button>());
    }

    public void Refresh()
    {
        (RepairOrdersConfig orders, RepairOrderData done) = (world.repairOrdersCfg, world.repairOrdersData);
        for (int i = 0; i < orders.GetTotalOrdersCount(); i++)
        {
            // Bays are added at the end and then reused, so the position in the list is the number
            // of the order.
            if (i == ordersElements.Count) AddBay(i);
            RepairOrder order = orders.GetOrderByAbsoluteIndex(i)!;
            ordersElements[i].Show(i, order, orders.PayFor(order, OrderRank.C), icons[order.Type], !done.IsOrderUnlocked(i), done.RankOf(i), ColorOf(done.RankOf(i)), done.claimedRewardOrderIndices.Contains(i));
        }
        // The share of open orders in the row: with 20 orders on 2 lines a row has 10, and 5 open
        // ones fill it to 0.5.
        for (int row = 0; row < ways.Count; row++) ways[row].Fill = Enumerable.Range(row * InRow, InRow).Count(done.IsOrderUnlocked) / (float)InRow;
        Choose(ChosenIndex);
    }

    public void Close()
    {
        Stage.Interface.Focus.Changed -= OnFocus;
        Object.Active = false;
    }

    public void Choose(int index)
    {
        ChosenIndex = index;
        foreach (OrderMapUIElement element in ordersElements) element.SetChosen(element.index == index);
        RepairOrder order = world.repairOrdersCfg.GetOrderByAbsoluteIndex(index)!;
        RepairOrderData done = world.repairOrdersData;
        details.Show(order, icons[order.Type], world.repairOrdersCfg, !done.IsOrderUnlocked(index), done.IsOrderCompleted(index), done.claimedRewardOrderIndices.Contains(index));
    }

    protected override void OnDestroyed() => Stage.Interface.Focus.Changed -= OnFocus;

    /// <summary>
    /// Rounds up so that the rows hold all orders: 21 on 2 lines give (21 + 1) / 2 = 11. It divides
    /// by the number of lines, so there must be at least one.
    /// </summary>
    int InRow => (world.repairOrdersCfg.GetTotalOrdersCount() + ways.Count - 1) / ways.Count;

    void AddBay(int index)
    {
        OrderMapUIElement element = bay.Spawn<OrderMapUIElement>(ordersPickUpMap)!;
        element.Object.Name = $"order {index + 1}";
        (int row, int place) = int.DivRem(index, InRow);
        // With 11 in a row, order 13 stands in row 1 at place 2: two steps to the right and one
        // down.
        element.StandAt(new Vector2(place * bayStep.X, row * -bayStep.Y), isBelowLine: row > 0);
        element.btnSelectOrder.AddMainCallback(() => OnPressed(element.index));
        ordersElements.Add(element);
    }

    /// <summary>By mouse and finger a press only chooses; by keys the focus has chosen already.</summary>
    void OnPressed(int index)
    {
        // Focus reaches a bay through OnFocus, which chooses it, so a key press finds it chosen
        // and confirms at once. Without a visible focus, starting is left to the button in the
        // details.
        if (index == ChosenIndex && Stage.Interface.Focus.IsVisible) Confirmed?.Invoke(index);
        else Choose(index);
    }

    void OnFocus(Control? control)
    {
        // Controls that are no bay, such as the close button, leave the choice as it was.
        if (Object.ActiveInTree && control?.Object.Get<OrderMapUIElement>() is { } element && element.index != ChosenIndex) Choose(element.index);
    }

    Color ColorOf(OrderRank rank) => rank switch { OrderRank.A => bonusColor, OrderRank.B => onTimeColor, OrderRank.C => penaltyColor, _ => notCompleteColor };
}
