namespace Kestrum;

/// <summary>A button that can be locked: a sign shows it, and clicks do nothing.</summary>
public class LockableMenuBtn : MyButton
{
    /// <summary>Shown while it is locked.</summary>
    [Authored] List<SceneObject> lockedObjs = [];

    /// <summary>With which its owner lets it come and go.</summary>
    public SlideElement? slideElement;

    public void SetLocked(bool isLocked)
    {
        doRespond = !isLocked;
        ShowLocked(isLocked);
    }

    /// <summary>It looks locked, but a click can still tell the player why.</summary>
    public void SetLockedButEnableInput()
    {
        doRespond = true;
        ShowLocked(true);
    }

    void ShowLocked(bool isLocked)
    {
        SetColorInteractable(!isLocked);
        foreach (SceneObject locked in lockedObjs) locked.Active = isLocked;
    }
}

/// <summary>A tab that can be locked.</summary>
public sealed class TabButton : LockableMenuBtn
{
    public void SetSelected(bool active) => SetChosen(active);
}
