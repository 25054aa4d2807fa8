/*
 * Draws one bay in two steps: Show fills in the order and remembers the lock and the rank's color,
 * and SetChosen paints from what was remembered. So Show has to come before SetChosen, which can
 * then be called again and again as the choice moves. StandAt only places the bay and needs
 * neither.
 */
namespace Kestrum;

/// <summary>One bay on the map: its number, the kind of work, and what it pays or how it went.</summary>
[Needs<MyButton>]
public sealed class OrderMapUIElement : Component
{
    [Authored] Label orderName = null!, reward = null!;
    [Authored] Image icon = null!, chosen = null!;
    [Authored] List<Image> lines = [];

    /// <summary>The one across, away from the way.</summary>
    [Authored] Rect endLine = null!;

    /// <summary>What waits behind this bay for who has done it.</summary>
    [Authored] SceneObject gift = null!;
    [Authored] Image giftIcon = null!;
    [Authored] Sprite lockMark = null!;
    [Authored] Color openColor, lockedColor, lockedLine, lineColor, onTape;

    Color rewardColor;
    bool isLocked;

    [NotAuthored] public int index { get; private set; }
    public MyButton btnSelectOrder => Object.Get<MyButton>()!;

    public void StandAt(Vector2 place, bool isBelowLine)
    {
        Rect rect = Object.Get<Rect>()!;
        (rect.Anchor, rect.Position) = (Anchor.TopLeft, place);
        // Nothing sets it back, so a bay above the line keeps the anchor it was authored with.
        if (isBelowLine) endLine.Anchor = Anchor.BottomSide;
    }

    public void Show(int index, RepairOrder order, float surePay, Sprite kind, bool isLocked, OrderRank rank, Color ofRank, bool isGiftTaken)
    {
        (this.index, this.isLocked) = (index, isLocked);
        // The index counts from 0, the label from 1.
        orderName.Text = (index + 1).ToString(RLM.Culture);
        icon.Sprite = isLocked ? lockMark : kind;
        reward.Text = rank == OrderRank.None ? surePay.ToString("N0", RLM.Culture) : $"{RLM.Translate("order_rank")} {rank}";
        rewardColor = ofRank;
        gift.Active = order.trackReward != null && !isGiftTaken;
        if (order.trackReward is { } waiting) giftIcon.Sprite = waiting.Icon;
        // Comes last, because it reads the lock and the color set above.
        SetChosen(false);
    }

    public void SetChosen(bool isChosen)
    {
        // Being chosen goes before being locked, so a locked bay that is chosen still gets the
        // onTape color. The rank's color appears only on a bay that is neither.
        Color text = isChosen ? onTape : isLocked ? lockedColor : openColor;
        (orderName.Color, icon.Color, reward.Color) = (text, text, isChosen || isLocked ? text : rewardColor);
        foreach (Image line in lines) line.Color = isLocked ? lockedLine : lineColor;
        chosen.Object.Active = isChosen;
        btnSelectOrder.SetChosen(isChosen);
    }
}
