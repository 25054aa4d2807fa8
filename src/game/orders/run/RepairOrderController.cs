namespace Kestrum;

/// <summary>Runs one order from the first look at the car to the pay: the clock, the steps, what the screen says and how it ends.</summary>
public sealed class RepairOrderController : Component, IEveryFrame
{
    // Whoever has just turned the last bolt may press once too often.
    const float SecondsToSeeIt = 3.5f, AtLeast = 1, SecondsBetweenChecks = 1, SecondsToReadIt = 5;

    GameWorld world = null!;
    OrderGuidance guidance = null!;
    JobAtHand job = null!;
    RepairOrdersUI screen = null!;
    WaitingCustomer customer = null!;
    int index;
    float sinceCheck;
    [Authored] FinishedWork finished = null!;

    [NotAuthored] public OrderWork work { get; private set; } = null!;
    [NotAuthored] public WornParts worn { get; private set; } = null!;
    [NotAuthored] public OrderClock clock { get; private set; } = null!;
    public bool isOrderComplete => work.IsComplete;

    RepairOrder Order => work.Order;

    /// <summary>With the customer's car in the workshop and the player in it.</summary>
    public void InitCurrentOrder(GameWorld world, OrderWork work, int index, RepairOrdersUI screen, WaitingCustomer customer)
    {
        (this.world, this.work, this.index, this.screen, this.customer) = (world, work, index, screen, customer);
        customer.Said = screen.ShowWords;
        clock = new OrderClock(work.Order.SecondsAllowed);
        worn = new WornParts(work, world) { Found = OnFound };
        customer.Asked = worn.FindAll;
        guidance = new OrderGuidance(work, worn, world);
        job = new JobAtHand(work, world);
        work.Car.RepairOrderCallback += CheckForOrderCompletion;
        screen.Begin(this);
        world.assemblingScene!.assemblingUI!.InitForCustomer(world, work.Car.CarView!, this, guidance.marker);
        Enabled = true;
    }

    public void EveryFrame(float seconds)
    {
        if (isOrderComplete) return;
        bool hadTime = clock.SecondsLeft > 0;
        clock.Tick(seconds);
        if (hadTime && clock.SecondsLeft <= 0) TellTimeIsUp();
        job.Follow();
        worn.Follow(seconds, isGuided: guidance.marker.active);
        if (guidance.Think(seconds)) screen.ShowShare();
        screen.ShowClock();
        // Whatever went on unheard, nobody is left with a finished job.
        if ((sinceCheck += seconds) < SecondsBetweenChecks) return;
        sinceCheck = 0;
        CheckForOrderCompletion();
    }

    /// <summary>Asked whenever a part is on, a bolt tight or a surface covered.</summary>
    public void CheckForOrderCompletion()
    {
        if (isOrderComplete || !work.TryAdvance()) return;
        world.asmSounds?.PlayCarPartInstalled();
        screen.ShowSteps();
        if (isOrderComplete) StartRoutine(Finish());
    }

    void OnFound(MainCarPart? byHimself)
    {
        if (byHimself != null) customer.Remark();
        guidance.ThinkAgain();
        screen.ShowSteps();
        screen.ShowShare();
    }

    /// <summary>The player used the door, or asked in the menu.</summary>
    public void AskToLeave()
    {
        if (!isOrderComplete) screen.AskToLeave(() =>
        {
            DoAnalytics(pay: 0, isFirstTime: !world.repairOrdersData.IsOrderCompleted(index));
            world.Data.gpd.lastMenuScreen = LastMenuScreen.Menu; // he asked for the garage, not for the next job
            ToGarage();
        });
    }

    /// <summary>For who tries things out: as if somebody had done it.</summary>
    public void FinishStep()
    {
        if (isOrderComplete) return;
        work.FinishStep();
        CheckForOrderCompletion();
    }

    protected override void OnCreated() => Enabled = false;

    /// <summary>Nobody takes the work away: it only pays less. Who has been paid before has nothing to lose.</summary>
    void TellTimeIsUp()
    {
        if (world.repairOrdersData.IsOrderCompleted(index)) return;
        string line = RLM.TranslateInsert("order_time_up", OrderPay.For(world, index, clock.Rank).ToString("N0", RLM.Culture));
        customer.Say(line);
        PlayerMessages.Self?.Print(new PrintMsgArgs(line, SecondsToReadIt, 1));
    }

    /// <summary>Paid and saved before the player reads of it: nothing that happens then can take it from him.</summary>
    IEnumerator<Wait> Finish()
    {
        guidance.Rest();
        OrderResult result = OrderPay.Settle(world, index, clock.Rank);
        DoAnalytics(result.Money, result.IsFirstTime);
        world.sceneService.SaveGame();
        customer.Say(RLM.Translate($"{Order.id}_{result.Rank}".ToLowerInvariant()));
        // The last part is on the car before the player lets go of it: dropped now, it would fall off again.
        yield return Wait.Frame;
        Entity? tool = world.player!.state.entHeldMain;
        world.player.Hands.ForceDropEverythingInHands(null);
        // Thrown down they would fly through the picture, and so would the part that has just made room for the new one.
        if (tool is Tool) tool.Object.Active = false;
        List<MainCarPart> parts = [];
        Stage.Scenes.FindAll(parts);
        foreach (MainCarPart part in parts)
            if (!part.Flags.IsInstalled) part.Object.Active = false;
        work.Car.CarView!.Doors.CloseAllDoors();
        world.attention!.Take(this, Holds.Everything);
        world.player.Eyes.LookAway();
        world.player.animator?.ShowHands(false);
        finished.Show(work.Car.CarView!, Order.steps.SelectMany(static step => step.targetParts));
        for (float seen = 0; seen < SecondsToSeeIt && (seen < AtLeast || !CinematicBordersUI.IsSkipped(Stage.Input)); seen += Stage.Clock.FrameSeconds)
        {
            // The view of the bolts is only now left, and opens it again.
            world.assemblingScene!.assemblingUI!.Close();
            yield return Wait.Frame;
        }
        finished.MakesRoom = true;
        screen.ShowResult(result, ToGarage);
    }

    void DoAnalytics(float pay, bool isFirstTime) => world.happenings.Note("repair_order_ended", new()
    {
        ["id"] = Order.id, ["complete"] = isOrderComplete, ["rank"] = isOrderComplete ? $"{clock.Rank}" : "", ["difficulty"] = $"{Order.difficulty}",
        ["time"] = clock.SecondsSpent, ["reward_amount"] = pay, ["repeated"] = !isFirstTime,
    });

    void ToGarage() => world.sceneService.LoadMainMenuScene(skipLoading: false);
}
