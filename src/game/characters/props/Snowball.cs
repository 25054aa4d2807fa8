/*
 * A throw arms the ball, the first contact with anything but a player bursts it, and a routine
 * then destroys it.
 */
namespace Kestrum;

/// <summary>Bursts on whatever it hits first, and whoever was hit shows it.</summary>
public sealed class Snowball : Tool, IContactBegin
{
    const float BurstSeconds = 1.6f;

    public Particles burst = null!;

    bool flies;

    public override bool CanPutDown => false;

    public override void Use(PlayerController player) => player.CommandDrop();

    public override void Throw()
    {
        prop.Fling();
        flies = true;
    }

    public void ContactBegin(Contact contact)
    {
        // Touching a player leaves it armed, so it can still burst on the next thing.
        if (!flies || contact.Other.Object.GetUpwards<PlayerController>() != null) return;
        // Cleared first, so further contacts during the burst start no second one.
        flies = false;
        contact.Other.Object.GetUpwards<NpcController>()?.HitBySnowball(Transform.Position);
        StartRoutine(BurstNow());
    }

    IEnumerator<Wait> BurstNow()
    {
        GameWorld.Self.asmSounds?.PlaySnowball();
        // Only the mesh goes now; the object stays 1.6 seconds for the particles.
        Object.Get<MeshView>()?.Enabled = false;
        prop.TurnOffPhysics();
        burst.Play();
        yield return Wait.Seconds(BurstSeconds);
        Object.Destroy();
    }
}
