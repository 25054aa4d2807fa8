namespace Kestrum;

/// <summary>The way out while the player kneels before a thing in pieces; fingers have no key for it.</summary>
public sealed class KneelingUI : Component
{
    [Authored] MyButton leave = null!;

    public void Show(Action onLeave)
    {
        leave.OverrideMainCallback(onLeave);
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;
}
