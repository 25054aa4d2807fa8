namespace Kestrum;

/// <summary>In the garage's hub: one offer at most each time the player comes home.</summary>
public sealed class OffersAtHome : Component, IEveryFrame
{
    const float UntilSettled = 1.2f;

    [Handed] readonly GameWorld world = null!;
    [Authored] OfferPopupUI popup = null!;

    GarageMenuUI? hub;
    float atHome;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (!hub.IsAlive()) hub = Stage.Scenes.FindFirst<GarageMenuUI>();
        bool isThere = hub?.Object.ActiveInTree == true && !WorldState.UIInputBlocked;
        float before = atHome;
        atHome = isThere ? atHome + seconds : 0;
        if (before >= UntilSettled || atHome < UntilSettled) return;
        if (world.offers.OnComingHome() is not { } offer) return;
        world.offers.HasShown(offer);
        popup.Show(world, offer, () => hub!.Show(world));
    }
}
