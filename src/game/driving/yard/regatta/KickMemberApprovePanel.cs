/*
 * Puts one yes-or-no question at a time: both ways of asking write the title first, then Show
 * opens the panel and ties the buttons to this question's action.
 */
namespace Kestrum;

/// <summary>Asks before somebody is taken out of a room, or a whole room is closed.</summary>
public sealed class KickMemberApprovePanel : Component
{
    const string KICK = "kick";

    public Label TitlePanel = null!;
    public LocalizedTextPrinter yesText = null!;
    public MyButton YesBtn = null!, NoBtn = null!;

    public void UpdateTitle(string nickOfPlayer) => TitlePanel.Text = $"{RLM.Translate(KICK)} <color=#FFC300>{nickOfPlayer}</color>?";

    public void Ask(string nickOfPlayer, Action whenSure)
    {
        UpdateTitle(nickOfPlayer);
        Show("regatta_home", whenSure);
    }

    public void AskToClose(string room, Action whenSure)
    {
        TitlePanel.Text = RLM.TranslateInsert("regatta_close_sure", room);
        Show("regatta_close", whenSure);
    }

    void Show(string yes, Action whenSure)
    {
        Object.Active = true;
        yesText.TranslatePrintNow(yesText.textIdOnAwake = yes);
        NoBtn.OverrideMainCallback(() => Object.Active = false);
        YesBtn.OverrideMainCallback(() =>
        {
            // Hidden before the action runs, so that an action which asks the next question does
            // not have its panel closed again.
            Object.Active = false;
            whenSure();
        });
    }
}
