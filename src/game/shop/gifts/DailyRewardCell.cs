/*
 * Shows one day's gift under its translated key; a reward with a coupon uses the short text,
 * others the full one.
 */
namespace Kestrum;

/// <summary>What one day has brought.</summary>
public sealed class DailyRewardCell : Component
{
    [Authored] Label about = null!, what = null!;
    [Authored] Image icon = null!;

    public void Show(string key, Reward reward)
    {
        about.Text = RLM.Translate(key);
        what.Text = reward.coupon == CouponType.None ? reward.Text : reward.ShortText;
        icon.Sprite = reward.Icon;
    }
}
