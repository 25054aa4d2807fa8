namespace Kestrum;

/// <summary>Says what would be gone, and wants to be sure.</summary>
public sealed class UserCloudAccountDeleteUI : Component
{
    [Authored] MyButton cancelDeletionAccountBtn = null!, approveDeletionAccountBtn = null!;

    public void Show(Action confirm)
    {
        approveDeletionAccountBtn.OverrideMainCallback(confirm);
        cancelDeletionAccountBtn.OverrideMainCallback(Hide);
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;
}
