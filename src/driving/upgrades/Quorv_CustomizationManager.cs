/*
 * Holds the one car that the customization buttons act on, and hands each request to that car's
 * applier, which stores and applies it. While enabled, it takes the player's active vehicle anew
 * at each change, unless automatic registration is off. With no target, requests do nothing.
 */
namespace Kestrum;

/// <summary>Passes on what buttons want for the car that the player drives; nothing happens while that cannot be improved.</summary>
public sealed class Quorv_CustomizationManager : Quorv_Singleton<Quorv_CustomizationManager>
{
    [NotAuthored] public Quorv_CustomizationApplier? vehicle;
    public bool autoRegisterPlayerVehicle = true;

    public void SetTarget(Quorv_CustomizationApplier? newTarget) => vehicle = newTarget;
    public void Paint(Color color) => vehicle?.Paint(color);
    public void UpgradeSpeed() => vehicle?.Upgrade(UpgradeClass.Speed);
    public void UpgradeHandling() => vehicle?.Upgrade(UpgradeClass.Handling);
    public void UpgradeBrake() => vehicle?.Upgrade(UpgradeClass.Brake);
    public void Spoiler(int index) => vehicle?.Spoiler(index);
    public void Siren(int index) => vehicle?.Siren(index);

    /// <summary>For buttons: the next one, and after the last none.</summary>
    public void NextSpoiler() => Spoiler(Next(vehicle?.loadout.spoiler, vehicle?.spoilers.Count));
    public void NextSiren() => Siren(Next(vehicle?.loadout.siren, vehicle?.sirens.Count));
    public void AsItCame() => vehicle?.Reset();

    protected override void OnEnabled()
    {
        Quorv_SceneManager.OnVehicleChanged += Follow;
        // The event only tells of later changes, so the car already being driven is fetched here.
        Follow();
    }

    protected override void OnDisabled() => Quorv_SceneManager.OnVehicleChanged -= Follow;

    void Follow()
    {
        // Replaces a target given by SetTarget, with null if the new car has no applier.
        if (autoRegisterPlayerVehicle) vehicle = Quorv_SceneManager.Instance.activePlayerVehicle?.Object.Get<Quorv_CustomizationApplier>();
    }

    /// <summary>
    /// With 3 parts it goes -1, 0, 1, 2, -1. A null count fails the comparison and gives -1.
    /// </summary>
    static int Next(int? current, int? count) => current is { } one && one + 1 < count ? one + 1 : -1;
}
