/*
 * Follows one trailer at a time while it is inside the collider, and tells happenings, along with
 * this place's uid, whenever that trailer is unhitched. Entering subscribes to the trailer's
 * onDetached; its leaving, another trailer's entry or disabling this component unsubscribes.
 */
namespace Kestrum;

/// <summary>Where a trailer is wanted: it counts once it is unhitched there.</summary>
public sealed class TowPlace : Component, ITriggerEnter, ITriggerExit
{
    [Handed] readonly Happenings happenings = null!;

    /// <summary>Quests name it by this.</summary>
    public string uid = "";
    public ColoredParticles? zoneParticles;
    public Collider collider = null!;

    Quorv_TruckTrailer? here;

    public void On() => Switch(true);
    public void Off() => Switch(false);

    public void TriggerEnter(Collider other)
    {
        if (other.IsTrigger || other.Object.GetUpwards<Quorv_TruckTrailer>() is not { } trailer || here == trailer) return;
        // Lets go of the trailer before it, or that one would still report this uid when unhitched
        // elsewhere.
        Leave();
        here = trailer;
        trailer.onDetached += Left;
        if (trailer.attached) News.Tell("tow_here");
        zoneParticles?.SetActive();
    }

    public void TriggerExit(Collider other)
    {
        if (!other.IsTrigger && here != null && other.Object.GetUpwards<Quorv_TruckTrailer>() == here) Leave(); // its drawbar may look out
    }

    protected override void OnDisabled() => Leave();

    /// <summary>
    /// Leaves here as it is, so hitching up and unhitching again inside tells once more.
    /// </summary>
    void Left(Quorv_TruckTrailer trailer) => happenings.Tell(What.TrailerLeft, trailer.NameId(), uid);

    void Leave()
    {
        here?.onDetached -= Left;
        here = null;
        zoneParticles?.SetPassive();
    }

    void Switch(bool on)
    {
        collider.Enabled = on;
        if (on) zoneParticles?.TurnOn();
        else zoneParticles?.TurnOff();
    }
}
