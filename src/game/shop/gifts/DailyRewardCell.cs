namespace Kestrum;

/// <summary>What one day has brought.</summary>
public sealed class DailyRewardCell : Component
{
    [Authored] Label dayTxt = null!, count = null!;
    [Authored] Image icon = null!;

    public void Show(int day, Reward reward)
    {
        dayTxt.Text = RLM.TranslateInsert("day", $"{day}");
        count.Text = reward.coupon == CouponType.None ? reward.Text : reward.ShortText;
        icon.Sprite = reward.Icon;
    }
}
