namespace Kestrum;

/// <summary>The nozzle of a fuel pump. Its hose reaches round every car that stands at the pumps.</summary>
public sealed class FuelGun : GenericHeldProp, IEveryFrame
{
    const float MaxDistance = 17;

    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly Happenings happenings = null!;

    /// <summary>Where it hangs when nobody needs it.</summary>
    public FuelGunSlot homeSlot = null!;

    /// <summary>As it hangs at the pump, and while somebody has the nozzle.</summary>
    public SceneObject? restingHose, hose;

    [NotAuthored] public FuelGunSlot? currentSlot { get; private set; }

    public override void PickUp(Transform point)
    {
        LeaveSlot();
        happenings.Tell(What.NozzleTaken);
        prop.SetLayer(Layer.Interface);
        prop.PickUpAnimated(point);
        prop.SetOutline(false);
    }

    public override void Throw()
    {
        LeaveSlot();
        prop.SetLayer(Layer.Default);
        prop.Throw();
    }

    public void PutIntoSlot(FuelGunSlot slot)
    {
        LeaveSlot();
        prop.SetLayer(Layer.Interface);
        currentSlot = slot;
        slot.SetGun(this);
    }

    /// <summary>Out of whatever hand or filler it is in.</summary>
    public void GoHome()
    {
        if (currentSlot == homeSlot) return;
        if (world.player is { } player && player.state.entHeldMain == this) player.Hands.SetHoldNothing();
        PutIntoSlot(homeSlot);
    }

    public void EveryFrame(float seconds)
    {
        bool isHome = currentSlot == homeSlot;
        if (hose != null && hose.Active == isHome) (hose.Active, restingHose!.Active) = (!isHome, isHome);
        if (currentSlot == null && (Transform.Position - homeSlot.Transform.Position).XZDistance2() >= MaxDistance * MaxDistance)
        {
            happenings.Tell(What.NozzleTornOut);
            PlayerMessages.Say("msg_hose_ends");
            GoHome();
        }
    }

    void LeaveSlot()
    {
        currentSlot?.Remove(this);
        currentSlot = null;
    }
}
