/*
 * Draws the state of a running order, which it reads from the controller and does not change.
 * Begin must come first, once the controller has its work, worn parts and clock, because the other
 * drawing methods read them through it. After that the controller calls for steps, share or clock
 * as each changes, and for the result at the end. The last step, second and rank shown are kept to
 * tell what has to be redrawn.
 */
namespace Kestrum;

/// <summary>On the screen during an order: whose car it is, what is to be done, how far it is and how late. At its end the verdict.</summary>
public sealed class RepairOrdersUI : Component
{
    [Handed] readonly IWithAttention world = null!;
    [Authored] Image portrait = null!;
    [Authored] Label carName = null!, says = null!;
    [Authored] List<OrderStepUI> steps = [];
    [Authored] SceneObject overlayTracker = null!, job = null!;

    [Authored] Label time = null!, rank = null!;
    [Authored] Image timeLeft = null!;
    [Authored] Color colorRankA, colorRankB, colorRankC, colorLate;

    [Authored] LeaveQuestion leave = null!;
    [Authored] OrderResultUI result = null!;

    RepairOrderController run = null!;
    OrderRank shownRank;
    int shownSeconds = -1, shownStep;

    RepairOrder Order => run.work.Order;

    public void Begin(RepairOrderController run)
    {
        this.run = run;
        portrait.Sprite = Order.portrait;
        carName.Text = RLM.Translate($"{Order.id}_car");
        says.Text = RLM.Translate($"{Order.id}_before_1");
        // There must be a row for each step, as ShowSteps indexes them alike; rows left over are
        // hidden.
        for (int i = 0; i < steps.Count; i++) steps[i].Object.Active = i < Order.steps.Count;
        ShowSteps();
        ShowShare();
        ShowClock();
        overlayTracker.Active = true;
    }

    public void ShowSteps()
    {
        shownStep = run.work.Current;
        // When all is done, Current still names the last step, so a finished one must not count as
        // at hand.
        for (int i = 0; i < Order.steps.Count; i++) steps[i].Show(Order, i, run.work.IsStepDone(i), isNow: i == shownStep && !run.work.IsStepDone(i), run.worn.CountFound(i));
    }

    public void ShowShare()
    {
        if (run.isOrderComplete) return;
        // The player may have turned to another step: its row must be marked before the share is
        // written there.
        if (run.work.Current != shownStep) ShowSteps();
        steps[shownStep].ShowShare(run.work.ShareDone());
    }

    public void ShowClock()
    {
        // What takes the player over, such as bolts, says in the same corner what to do.
        job.Active = world.attention?.IsFree(Holds.Mouse) != false;
        OrderClock clock = run.clock;
        timeLeft.Fill = clock.LeftOfRank;
        // Rounded up, so 0.2 seconds left still reads as 1, and 0 means the time is up.
        int seconds = (int)MathF.Ceiling(clock.SecondsLeft);
        // This runs every frame; text and rank are looked at only when the whole second changes.
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        time.Text = UIUtils.TimeToStr(seconds);
        time.Color = seconds == 0 ? colorLate : Color.White;
        if (clock.Rank == shownRank) return;
        shownRank = clock.Rank;
        rank.Text = shownRank.ToString();
        rank.Color = timeLeft.Color = ColorOf(shownRank);
    }

    public void AskToLeave(Action giveUp) => leave.Ask(giveUp);

    /// <summary>What the customer says.</summary>
    public void ShowWords(string line) => says.Text = line;

    public void ShowResult(OrderResult how, Action toGarage)
    {
        overlayTracker.Active = false;
        result.Show(Order, how, ColorOf(how.Rank), run.clock, toGarage);
    }

    Color ColorOf(OrderRank rank) => rank switch { OrderRank.A => colorRankA, OrderRank.B => colorRankB, _ => colorRankC };
}
