namespace Kestrum;

/// <summary>A wheel that can wear the professional dressing.</summary>
public sealed class UpgradableWheel : Component
{
    public SceneObject proUpgradeObject = null!;

    public void TogglePro(bool state) => proUpgradeObject.Active = state;
}
