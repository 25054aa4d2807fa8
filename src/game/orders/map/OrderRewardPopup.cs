namespace Kestrum;

/// <summary>What the customers put together for who has come this far. Whoever closes it without taking it is offered it again.</summary>
[Needs<PopupWidget>]
public sealed class OrderRewardPopup : Component
{
    [Authored] Label text = null!;
    [Authored] MyButton claimRewardButton = null!;

    public bool IsOpen => Object.Active;

    public void Show(Reward reward, Action take)
    {
        text.Text = $"{RLM.Translate("popup_claim_reward_order_caption")}\n{reward.Text}";
        PopupWidget popup = Object.Get<PopupWidget>()!;
        claimRewardButton.OverrideMainCallback(() =>
        {
            claimRewardButton.ClearAllCallbacks();
            take();
            popup.Close();
        });
        popup.Show(reward.Icon);
        popup.page.Show();
    }
}
