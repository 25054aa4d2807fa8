/*
 * Polls the manager's current car each frame and writes its three upgrade levels into labels.
 * Without a living car the choices are locked and the labels keep their last text.
 */
namespace Kestrum;

/// <summary>Shows how far the player's car has been improved.</summary>
public sealed class Quorv_UI_Canvas_Customization : Component, IEveryFrame
{
    public Label speedUpgradeLevel = null!, handlingUpgradeLevel = null!, brakeUpgradeLevel = null!;

    /// <summary>Everything that needs a car which can be improved.</summary>
    public CanvasGroup choices = null!;

    /// <summary>
    /// Last level written, indexed by UpgradeClass. Levels start at 0, so -1 makes the first pass
    /// fill each label.
    /// </summary>
    readonly int[] shown = [-1, -1, -1];

    void IEveryFrame.EveryFrame(float seconds)
    {
        Quorv_CustomizationApplier? car = Quorv_CustomizationManager.Instance.vehicle;
        choices.Interactable = car.IsAlive();
        if (!car.IsAlive()) return;
        Show(UpgradeClass.Speed, speedUpgradeLevel);
        Show(UpgradeClass.Handling, handlingUpgradeLevel);
        Show(UpgradeClass.Brake, brakeUpgradeLevel);

        void Show(UpgradeClass upgrade, Label label)
        {
            int level = car.LevelOf(upgrade);
            if (shown[(int)upgrade] == level) return;
            shown[(int)upgrade] = level;
            label.Text = $"{level}";
        }
    }
}
