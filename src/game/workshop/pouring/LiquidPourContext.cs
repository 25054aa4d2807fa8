namespace Kestrum;

/// <summary>The way from a canister in the hand to a full tank, step by step.</summary>
public sealed class LiquidPourContext
{
    public static readonly IReadOnlyList<LiquidPourStep>
        StepsFuel =
        [
            new("step_funnel", EPourStepType.AddFunnel, critical: true), new("step_bring_can_to_tank", EPourStepType.BringCanToTank, critical: true),
            new("step_open_can_cap", EPourStepType.OpenCanCap), new("step_pour", EPourStepType.Pour),
        ],
        StepsOil =
        [
            new("step_raise_lift", EPourStepType.RaiseLift), new("step_drain_old_oil", EPourStepType.DrainOldLiquid, critical: true),
            new("step_lower_lift", EPourStepType.LowerLift), new("step_bring_oil", EPourStepType.BringCanToTank, critical: true),
            new("step_open_can_cap", EPourStepType.OpenCanCap), new("step_open_oil_cap", EPourStepType.OpenTankCap), new("step_pour_oil", EPourStepType.Pour),
        ],
        StepsAntifreeze = FillFromCanister(), StepsWashingLiquid = FillFromCanister();

    public LiquidCanister? canister;
    public CarLiquidTank? tank;
    public ECarLiquidType liquidType;

    /// <summary>The current step; -1 before the first look at them.</summary>
    public int stepIndex;
    public bool isActive;

    /// <summary>The canister stands at the tank.</summary>
    public bool isInPouringMode;

    /// <summary>The list on the screen must be drawn anew.</summary>
    public bool isUIDirty;

    public IReadOnlyList<LiquidPourStep> CurrentSteps { get; private set; } = [];

    /// <summary>The tank is the one for fuel; all else is called by what goes in.</summary>
    public string TitleId => liquidType switch
    {
        ECarLiquidType.Oil => "pour_title_oil",
        ECarLiquidType.AntiFreeze => "pour_title_coolant",
        ECarLiquidType.WashingFluid => "pour_title_washer",
        _ => "pour_title",
    };

    public void SetStepsForType(ECarLiquidType type)
    {
        liquidType = type;
        CurrentSteps = type switch
        {
            ECarLiquidType.Fuel => StepsFuel,
            ECarLiquidType.Oil => StepsOil,
            ECarLiquidType.AntiFreeze => StepsAntifreeze,
            ECarLiquidType.WashingFluid => StepsWashingLiquid,
            _ => CurrentSteps,
        };
        RefreshAllSteps();
    }

    public void RefreshAllSteps()
    {
        foreach (LiquidPourStep step in CurrentSteps) step.completed = false;
    }

    public bool CanPourNow()
    {
        if (!tank.IsAlive() || !canister.IsAlive() || CurrentSteps.Count == 0 || tank.liquidType != canister.liquidType) return false;
        stepIndex = Math.Min(stepIndex, CurrentSteps.Count - 1);
        return stepIndex >= 0 && CurrentSteps[stepIndex].type == EPourStepType.BringCanToTank;
    }

    /// <summary>Marks what is done and returns the step that the player is at now.</summary>
    public int Evaluate(Func<EPourStepType, bool> isDone)
    {
        isUIDirty = true;
        int firstOpen = -1;
        for (int i = 0; i < CurrentSteps.Count; i++)
        {
            LiquidPourStep step = CurrentSteps[i];
            step.completed = isDone(step.type);
            if (!step.completed && firstOpen < 0) firstOpen = i;
            if (!step.isCritical) continue;
            if (!step.completed)
            {
                for (int later = i; later < CurrentSteps.Count; later++) CurrentSteps[later].completed = false;
                return i;
            }
            // It settles all before it, so none of those is the current one any more.
            for (int earlier = 0; earlier < i; earlier++) CurrentSteps[earlier].completed = true;
            firstOpen = -1;
        }
        return firstOpen >= 0 ? firstOpen : CurrentSteps.Count - 1;
    }

    static LiquidPourStep[] FillFromCanister() =>
    [
        new("step_bring_can_to_tank", EPourStepType.BringCanToTank, critical: true), new("step_open_can_cap", EPourStepType.OpenCanCap),
        new("step_open_tank_cap", EPourStepType.OpenTankCap), new("step_pour", EPourStepType.Pour),
    ];
}
