namespace Kestrum;

/// <summary>All customers' jobs, in the order in which they open; see content/orders/orders.jsonc.</summary>
public sealed class RepairOrdersConfig : Config
{
    public const string File = "orders/orders", WholeCar = "whole car";

    static readonly string[] lines = ["", "_car", "_before_1", "_before_2", "_wait_1", "_wait_2", "_a", "_b", "_c"];

    /// <summary>They come in groups; who has done one sees the next.</summary>
    public List<OrderGroup> orderGroups = [];

    /// <summary>What "whole car" means. A car that lacks one of these places does without.</summary>
    public List<string> wholeCar = [];

    /// <summary>How the work finds a surface, and what a broken part looks like.</summary>
    public MaterialChange dirt = new(), dullness = new(), oldPaint = new(), broken = new();

    /// <summary>How pale dull paint has become, 0 to 1.</summary>
    [Limits(0, 1)] public float fading;

    /// <summary>What is wrong with what has to be replaced, by its kind.</summary>
    public List<PartTrouble> troubles = [];

    /// <summary>When the player has found one, and when he has checked what is sound.</summary>
    public SoundID? foundSound, fineSound;

    /// <summary>What new parts are painted in that are to be repainted.</summary>
    public Color primer = Color.White;

    /// <summary>How much more or less than agreed an A, a B and a C pay.</summary>
    public float payForA, payForB, payForC;

    IEnumerable<RepairOrder> All => orderGroups.SelectMany(static group => group.orders);

    public int GetTotalOrdersCount() => orderGroups.Sum(static group => group.orders.Count);

    /// <summary>Counted through all groups; null when there is none.</summary>
    public RepairOrder? GetOrderByAbsoluteIndex(int index) => index < 0 ? null : All.ElementAtOrDefault(index);

    /// <summary>Where the group ends, counted through all groups.</summary>
    public int GetEndOfGroup(int group) => orderGroups.Take(group + 1).Sum(static one => one.orders.Count);

    public float PayFor(RepairOrder order, OrderRank rank) =>
        MathF.Floor(order.rewardMoneyAmount * rank switch { OrderRank.A => payForA, OrderRank.B => payForB, OrderRank.C => payForC, _ => 0 });

    /// <summary>What quick hands earn on top of what any rank brings.</summary>
    public float OnTopFor(RepairOrder order, OrderRank rank) => PayFor(order, rank) - PayFor(order, OrderRank.C);

    public PartTrouble? TroubleOf(string place)
    {
        foreach (PartTrouble trouble in troubles)
            foreach (string begins in trouble.places)
                if (place.StartsWith(begins, StringComparison.Ordinal))
                    return trouble;
        return null;
    }

    /// <summary>The very places that a step works on.</summary>
    public IEnumerable<string> TargetsOf(RepairOrderStep step, CarPartsConfig car) =>
        step.IsWholeCar ? wholeCar.Where(place => place == CarSurfaces.BodyId || car.configs.ContainsKey(place)) : step.targetParts;

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        var cars = complaints.Content.Asset<CarsDB>(CarsDB.File);
        foreach (RepairOrder order in All)
        {
            foreach (string line in lines) RLM.CheckText(complaints, "orderGroups", order.id + line);
            RLM.CheckText(complaints, "orderGroups", order.OwnersName);
            foreach (string person in order.people)
                if (!complaints.Content.Has($"people/{person}")) complaints.Add("orderGroups", $"'{order.id}' is brought by '{person}', whom nobody knows");
            if (order.steps.Count == 0) complaints.Add("orderGroups", $"'{order.id}' needs something to do");
            if (order.difficulty is < 1 or > 5 || order.maxOrderTimeInMinutes <= 0 || order.rewardMoneyAmount <= 0) complaints.Add("orderGroups", $"'{order.id}' needs 1 to 5 stars, minutes and money");
            if (!cars.configs.TryGetValue(order.carID, out CarPartsConfig? car))
            {
                complaints.Add("orderGroups", $"'{order.id}' comes in an unknown car");
                continue;
            }
            for (int i = 0; i < order.steps.Count; i++)
            {
                RLM.CheckText(complaints, "orderGroups", order.StepText(i));
                RLM.CheckText(complaints, "orderGroups", order.TaskText(i));
                CheckStep(order, order.steps[i], car, complaints);
            }
            if (order.steps.Where(static step => step.stepType == StepType.Repair).SelectMany(static step => step.targetParts).GroupBy(static place => place).FirstOrDefault(static places => places.Count() > 1) is { } twice)
                complaints.Add("orderGroups", $"'{order.id}' replaces '{twice.Key}' twice; once is enough");
        }
    }

    static void CheckStep(RepairOrder order, RepairOrderStep step, CarPartsConfig car, Complaints complaints)
    {
        if (step.targetParts.Count == 0 && step.stepType != StepType.Custom) complaints.Add("orderGroups", $"a step of '{order.id}' has nothing to work on; name its targetParts");
        foreach (string place in step.targetParts)
        {
            bool isSurface = place is CarSurfaces.BodyId or WholeCar;
            if (isSurface ? step.Work == null : !car.configs.ContainsKey(place))
                complaints.Add("orderGroups", isSurface ? $"'{order.id}' cannot replace '{place}'" : $"'{order.id}' wants work on '{place}', which a {order.carID} does not have");
        }
        // Black as night means "no color yet" to whoever chooses one.
        if (step.stepType == StepType.Repaint && step.targetColor is { R: 0, G: 0, B: 0 }) complaints.Add("orderGroups", $"'{order.id}' wants pure black; take one with a little light in it");
    }
}

/// <summary>Orders that open together.</summary>
[Authored]
public sealed class OrderGroup
{
    [MainField] public List<RepairOrder> orders = [];
}
