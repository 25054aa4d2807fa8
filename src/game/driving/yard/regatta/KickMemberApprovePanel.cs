namespace Kestrum;

/// <summary>Asks before somebody is taken out of a room.</summary>
public sealed class KickMemberApprovePanel : Component
{
    const string KICK = "kick";

    public Label TitlePanel = null!;
    public MyButton YesBtn = null!, NoBtn = null!;

    public void UpdateTitle(string nickOfPlayer) => TitlePanel.Text = $"{RLM.Translate(KICK)} <color=#FFC300>{nickOfPlayer}</color>?";

    public void Ask(string nickOfPlayer, Action whenSure)
    {
        UpdateTitle(nickOfPlayer);
        Object.Active = true;
        NoBtn.OverrideMainCallback(() => Object.Active = false);
        YesBtn.OverrideMainCallback(() =>
        {
            Object.Active = false;
            whenSure();
        });
    }
}
