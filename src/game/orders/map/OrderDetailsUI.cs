/*
 * Fills the whole panel from one order with each call of Show, so the same panel serves one order
 * after another. Pay is split in two: what a C brings is the sure part, and A and B are shown as
 * what they add to it, each with the time it has to be done in. The caller says what is locked,
 * paid or taken; only energy is asked of the records here.
 */
namespace Kestrum;

/// <summary>Beside the map: whose car it is, what is to be done, how long it may take and what it pays.</summary>
public sealed class OrderDetailsUI : Component
{
    [Handed] readonly WorldData records = null!;
    [Authored] Image icon = null!, portrait = null!, photo = null!, giftIcon = null!;
    [Authored] StarsUI stars = null!;
    [Authored] Label orderName = null!, car = null!, says = null!, txtTime = null!, txtReward = null!, onTopForB = null!, onTopForA = null!, txtTasks = null!, txtGift = null!;

    /// <summary>What comes on top of the pay: for quick hands, and from the customers.</summary>
    [Authored] SceneObject quickHands = null!, gift = null!;
    [Authored] LocalizedTextPrinter lockMessageText = null!;

    /// <summary>What the button says of energy.</summary>
    [Authored] List<SceneObject> cost = [];

    public MyButton btnStart = null!;

    public void Show(RepairOrder order, Sprite kind, RepairOrdersConfig pays, bool isLocked, bool isPaidAlready, bool isGiftTaken)
    {
        (icon.Sprite, portrait.Sprite, photo.Sprite) = (kind, order.portrait, order.photo);
        orderName.Text = RLM.Translate(order.id);
        car.Text = RLM.Translate($"{order.id}_car");
        says.Text = $"{RLM.Translate($"{order.id}_before_1")} {RLM.Translate($"{order.id}_before_2")}";
        stars.Show(order.difficulty);
        txtTime.Text = ByClock((int)order.SecondsAllowed);
        // With 1000 for a C and 1300 for an A, this shows 1,000 in an English culture, and the A
        // line below adds +300.
        txtReward.Text = (isPaidAlready ? 0 : pays.PayFor(order, OrderRank.C)).ToString("N0", RLM.Culture);
        quickHands.Active = !isPaidAlready;
        onTopForB.Text = OnTop(OrderRank.B);
        onTopForA.Text = OnTop(OrderRank.A);
        gift.Active = order.trackReward != null && !isGiftTaken;
        if (order.trackReward is { } onTop) (giftIcon.Sprite, txtGift.Text) = (onTop.Icon, onTop.Text.Replace("\n", ", "));
        txtTasks.Text = string.Join('\n', order.steps.Select((_, step) => RLM.Translate(order.TaskText(step))));

        // One label serves both messages, and being locked goes before being paid.
        lockMessageText.Object.Active = isLocked || isPaidAlready;
        if (lockMessageText.Object.Active) lockMessageText.TranslatePrintNow(isLocked ? "this order is locked. complete previous orders to unlock it." : "already_completed");
        // Only the lock hides the button; an order that is paid already keeps it.
        btnStart.Object.Active = !isLocked;
        foreach (SceneObject sign in cost) sign.Active = records.IsEnergyShortFor(OrderPay.Energy);

        // For 1200 seconds an A gets 400, so "06:40" becomes "6:40"; a B gets 800, which is
        // "13:20".
        string OnTop(OrderRank rank) => $"{rank} {ByClock(OrderClock.SecondsFor(rank, order.SecondsAllowed)).TrimStart('0')} +{pays.OnTopFor(order, rank).ToString("N0", RLM.Culture)}";
    }

    /// <summary>
    /// Minutes are not turned into hours: 6000 seconds give "100:00".
    /// </summary>
    static string ByClock(int seconds) => $"{seconds / 60:00}:{seconds % 60:00}";
}
