/*
 * Shows one of three messages in a shared window and hides it after a while. Each Show method goes
 * through Show, which clears whatever was there and starts a new timer.
 */
namespace Kestrum;

/// <summary>What the winter has to say, one thing at a time.</summary>
public sealed class PresentUI : Component
{
    Routine? hiding;

    public SceneObject window = null!, GoToGarage = null!, Message = null!, Present = null!;
    public Label amount = null!;

    /// <summary>In seconds; the way to somewhere takes longer to read.</summary>
    public float hideDelay = 4, hideDelayGarage = 6;

    public void ShowPresent(float money)
    {
        amount.Text = RLM.TranslateInsert("reward_money", money.ToString("N0", RLM.Culture));
        Show(Present, hideDelay);
    }

    public void ShowMessage() => Show(Message, hideDelay);
    public void ShowGoToGarage() => Show(GoToGarage, hideDelayGarage);

    public void HideAll()
    {
        window.Active = GoToGarage.Active = Message.Active = Present.Active = false;
        hiding?.Stop();
        hiding = null;
    }

    protected override void OnStarted() => HideAll();

    void Show(SceneObject what, float seconds)
    {
        // Stops the old timer as well: a message shown at 0 seconds would end at 4, but if the way
        // to the garage comes at 3, that stays until 9.
        HideAll();
        window.Active = what.Active = true;
        hiding = StartRoutine(HideAfter(seconds));
    }

    IEnumerator<Wait> HideAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        // Forgotten first, so that HideAll does not stop the routine it is called from.
        hiding = null;
        HideAll();
    }
}
