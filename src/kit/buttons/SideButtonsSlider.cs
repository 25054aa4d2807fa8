/*
 * Moves a group of buttons through Put, where 0 is open and 1 is closed, either over animationTime
 * or at once. Opening shows the containers before the movement, while closing hides them and
 * raises Closed only at its end. Both go through SetState first.
 */
namespace Kestrum;

/// <summary>Buttons at the border of the screen that slide out of the way.</summary>
public sealed class SideButtonsSlider : Component
{
    [Authored] Rect movable = null!;
    [Authored] MyButton btnToggle = null!;
    [Authored] Image arrowImage = null!;

    /// <summary>Where it goes when it closes, in its own widths and heights.</summary>
    [Authored] Vector2 closeMovementVector = new(1, 0);
    [Authored] float animationTime = 0.3f;
    [Authored] SceneObject internalContainer = null!;
    [Authored] SceneObject? additionalContainer;

    Routine? moving;
    bool isOpen = true;

    public event Action? Closed;

    public void OnBtn()
    {
        if (isOpen) AnimateClose();
        else AnimateOpen();
    }

    public void AnimateOpen()
    {
        Show(true);
        Slide(share => 1 - share, null);
    }

    public void AnimateClose()
    {
        SetState(false);
        Slide(share => share, OnClosed);
    }

    public void SetOpen()
    {
        Show(true);
        Put(0);
    }

    public void SetClosed()
    {
        SetState(false);
        Put(1);
        OnClosed();
    }

    public void HideAdditional() => additionalContainer?.Active = false;
    public void ShowAdditionalIfOpen() => additionalContainer?.Active = isOpen;

    protected override void OnStarted() => btnToggle.AddMainCallback(OnBtn);

    void Show(bool open)
    {
        SetState(open);
        internalContainer.Active = open;
        additionalContainer?.Active = open;
    }

    void SetState(bool open)
    {
        // A close still running would otherwise hide the containers at its end, although the
        // player has opened them again.
        moving?.Stop();
        isOpen = open;
        arrowImage.Transform.LocalAngles = new Vector3(0, 0, open ? 0 : 180);
    }

    void OnClosed()
    {
        Show(false);
        Closed?.Invoke();
    }

    /// <summary>
    /// Easing comes before direction: a share of 0.5 eases to 0.875, so closing puts it at 0.875
    /// and opening at 0.125.
    /// </summary>
    void Slide(Func<float, float> closed, Action? onEnd) =>
        moving = StartRoutine(AnimationCoroutines.Over(Stage.Clock, animationTime, share => Put(closed(Ease.OutCubic.At(share))), onEnd, isRealTime: true));

    /// <summary>
    /// With the vector (1, 0), a width of 200 and closed at 0.5, the shift is (100, 0).
    /// </summary>
    void Put(float closed) => movable.Shift = closeMovementVector * movable.Area.Size * closed;
}
