/*
 * Each use flips isOpen, and the handle, the water, its sound and the offer made next all follow
 * from that one flag.
 */
namespace Kestrum;

/// <summary>Turned on and off. The town does not ask where the water comes from.</summary>
public sealed class WaterTap : Usable
{
    const float Seconds = 0.4f, Opens = 95;

    public Particles RunningWater = null!;
    public SoundSource? openSound;

    /// <summary>What is turned.</summary>
    public Transform? Tap;

    /// <summary>While it runs.</summary>
    public Offer close = new();

    [NotAuthored] public bool isOpen { get; private set; }

    public override Offer MainNow => isOpen ? close : main;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        isOpen = !isOpen;
        // The angle is a target and not a step, 95 when open and 0 when closed, so repeated uses
        // don't add up.
        Tap?.TurnLocallyTo(new Vector3(0, isOpen ? Opens : 0, 0), Seconds);
        if (isOpen)
        {
            RunningWater.Play();
            openSound?.Play();
        }
        else
        {
            RunningWater.Stop();
            openSound?.Stop();
        }
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        // Handed over with its own field name, so that a complaint about this offer can name
        // close.
        Offer.Check(complaints, nameof(close), close);
    }
}
