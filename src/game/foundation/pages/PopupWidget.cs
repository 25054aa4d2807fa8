namespace Kestrum;

/// <summary>
/// A message over the whole screen. While it is up, the player does not walk and no sponsor interrupts.
/// It leaves its parent when it is shown, so it needs a canvas of its own.
/// </summary>
[Needs<Back>]
public sealed class PopupWidget : Component
{
    const float CloseAllowedAfter = 2.5f;

    public MyButton closeBtn = null!;
    public MyButton? shopBtn, watchAdsBtn;
    public FadePage page = null!;
    public Image? icon;

    /// <summary>Comes and goes with the close button.</summary>
    public SceneObject? closeIconFade;
    public bool exitOnButton = true;

    bool isUp;

    protected override void OnEnabled() => Object.Get<Back>()!.Pressed.Add(Close);

    protected override void OnDisabled()
    {
        Object.Get<Back>()!.Pressed.Remove(Close);
        SetUp(false); // it may go away with its scene
    }

    protected override void OnStarted()
    {
        if (exitOnButton) closeBtn.AddMainCallback(Close);
    }

    public void Show(Sprite? sprite = null)
    {
        icon?.Sprite = sprite;
        Object.Active = true;
        Object.SetParent(null, keepWorldPose: false);
        SetUp(true);
    }

    /// <summary>Lets the player close it only after a moment.</summary>
    public void DelayedShow()
    {
        closeBtn.SetInteractable(false, visually: true);
        StartRoutine(AllowClosing());
    }

    public void Close()
    {
        SetUp(false);
        page.Close(page.Off);
    }

    void SetUp(bool up)
    {
        if (up == isUp) return;
        isUp = up;
        WorldState.WideScreenPopups += up ? 1 : -1;
    }

    IEnumerator<Wait> AllowClosing()
    {
        closeIconFade?.Active = false;
        yield return Wait.Seconds(CloseAllowedAfter);
        closeBtn.SetInteractable(true, visually: true);
        closeIconFade?.Active = true;
    }
}
