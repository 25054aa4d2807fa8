namespace Kestrum;

/// <summary>
/// A customer's job, as the content writes it. Its texts are named after it: "order_05", whose car it is "order_05_car", what to
/// do "order_05_step_1", what to look for before it "order_05_find_1", and what is said "order_05_before_1", "order_05_wait_1" and, for each rank, "order_05_a".
/// </summary>
[Authored]
public sealed class RepairOrder
{
    [KeyField] public string id = "";

    /// <summary>Of the customer.</summary>
    public Sprite portrait = null!;

    /// <summary>The car as it comes.</summary>
    public Sprite photo = null!;

    /// <summary>Who comes along with the car.</summary>
    public List<string> people = [];
    public ECarID carID;

    /// <summary>What stands on its plates.</summary>
    public Texture number = null!;

    /// <summary>What the car is painted in.</summary>
    public Color carColor = Color.White;

    /// <summary>1 to 5 stars.</summary>
    public int difficulty = 1;
    public float maxOrderTimeInMinutes, rewardMoneyAmount;
    public List<RepairOrderStep> steps = [];

    /// <summary>What waits on the way for whoever has come this far.</summary>
    public Reward? trackReward;

    public float SecondsAllowed => maxOrderTimeInMinutes * 60;

    /// <summary>The kind of its steps; several kinds make it "the works".</summary>
    public StepType Type => steps.Exists(step => step.stepType != steps[0].stepType) ? StepType.Custom : steps[0].stepType;
    public string TypeText => TextOf(Type);

    /// <summary>The key of a text.</summary>
    public string OwnersName => $"npc_{string.Join("_and_", people)}";

    public string StepText(int step) => $"{id}_step_{step + 1}";

    /// <summary>What the customer knows of it: that something rattles, not what.</summary>
    public string TaskText(int step) => steps[step].stepType == StepType.Repair ? $"{id}_find_{step + 1}" : StepText(step);

    public static string TextOf(StepType type) => type == StepType.BalanceTires ? "order_custom" : $"order_{type}".ToLowerInvariant();
}
