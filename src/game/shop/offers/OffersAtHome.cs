namespace Kestrum;

/// <summary>In the garage's hub: one offer at most each time the player comes home. It lies there as a card, and is gone when he has gone on.</summary>
public sealed class OffersAtHome : Component, IEveryFrame
{
    const float UntilSettled = 1.2f;

    [Handed] readonly GameWorld world = null!;
    [Authored] OfferPopupUI popup = null!;
    [Authored] MyButton card = null!;
    [Authored] Image photo = null!;
    [Authored] Label title = null!, reason = null!;

    GarageMenuUI? hub;
    ShopOffer? offer;
    float atHome;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (!hub.IsAlive()) hub = Stage.Scenes.FindFirst<GarageMenuUI>();
        bool isOpen = hub?.Object.ActiveInTree == true, isThere = isOpen && !WorldState.UIInputBlocked;
        if (!isOpen) offer = null;
        card.Object.Active = isThere && offer != null;
        float before = atHome;
        atHome = isThere ? atHome + seconds : 0;
        if (before >= UntilSettled || atHome < UntilSettled || world.offers.OnComingHome() is not { } next) return;
        offer = next;
        world.offers.HasShown(offer);
        photo.Sprite = offer.Photo ?? photo.Sprite;
        (title.Text, reason.Text) = (offer.Title, offer.Reason);
    }

    protected override void OnStarted() => card.AddMainCallback(() =>
    {
        popup.Show(world, offer!, () => hub!.Show(world));
        offer = null;
    });
}
