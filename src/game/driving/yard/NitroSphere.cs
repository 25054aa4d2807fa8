/*
 * Refills the nitro bottle of the car the player drives, then hides nosBottle until the delay is
 * over. Its Active flag is also the lock: TriggerEnter does nothing until BringAnother shows it
 * again.
 */
namespace Kestrum;

/// <summary>A full charge for whoever has a bottle to put it in.</summary>
public sealed class NitroSphere : Component, ITriggerEnter
{
    /// <summary>Seconds until the next one stands there.</summary>
    public float regenResetDelay = 40;
    public SceneObject nosBottle = null!;
    public SoundID? sound;

    public void TriggerEnter(Collider other)
    {
        if (!nosBottle.Active || other.Object.GetUpwards<Quorv_CarController>() is not { } car || car != Quorv_SceneManager.Instance.activePlayerVehicle) return;
        if (car.OtherAddonsManager?.Nos is not { isInstalled: true } nos)
        {
            News.Tell("nitro_no_bottle");
            return;
        }
        // Comes before amount is set to 1, since it tests the old level. At 0.4 with 1 of 3
        // charges it gives 2; a maximum of 0 counts as 1.
        if (nos.amount < 1 || nos.nitroCharges == 0) nos.nitroCharges = Math.Min(nos.nitroCharges + 1, Math.Max(nos.nitroMaxCharges, 1));
        nos.amount = 1;
        nos.TryWriteToData();
        if (sound != null) SoundManager.Inst?.PlayAt(sound, Transform.Position);
        News.Tell("nitro_filled");
        StartRoutine(BringAnother());
    }

    IEnumerator<Wait> BringAnother()
    {
        nosBottle.Active = false;
        yield return Wait.Seconds(regenResetDelay);
        nosBottle.Active = true;
    }
}
