namespace Kestrum;

/// <summary>One day: taken, waiting, or still to come.</summary>
public sealed class DailyRewardCell : Component
{
    [Authored] Label dayTxt = null!, count = null!;
    [Authored] Image icon = null!;
    [Authored] SceneObject highlight = null!;
    [Authored] Sprite taken = null!;
    [Authored] Color takenColor, waitingColor, laterColor;

    public void Show(int day, Reward reward, bool isTaken, bool isWaiting)
    {
        highlight.Active = isWaiting;
        dayTxt.Text = RLM.TranslateInsert("day", $"{day}");
        count.Text = reward.coupon == CouponType.None ? reward.Text : reward.ShortText;
        icon.Sprite = isTaken ? taken : reward.Icon;
        dayTxt.Color = count.Color = icon.Color = isTaken ? takenColor : isWaiting ? waitingColor : laterColor;
    }
}
