namespace Kestrum;

/// <summary>In the workshop: help for who has been at it for long. Never while he drives, talks or has his hands full.</summary>
public sealed class OffersAtWork : Component, IEveryFrame
{
    const float BetweenLooks = 2;

    [Handed] readonly GameWorld world = null!;
    [Authored] OfferPopupUI popup = null!;

    float worked, untilLook;

    void IEveryFrame.EveryFrame(float seconds)
    {
        worked += seconds;
        if ((untilLook -= seconds) > 0) return;
        untilLook = BetweenLooks;
        if (!IsFree(world) || world.mainCarView is not { State.isInsideGarage: true, Assembler.Container.progress.Value: var progress }) return;
        if (world.offers.WhileBuilding(progress, worked) is not { } offer) return;
        world.offers.HasShown(offer);
        // Whoever buys help wants to see it.
        popup.Show(world, offer, () => Stage.Scenes.FindFirst<HintsManager>()?.TryUseAutoAssemble());
    }

    /// <summary>For the impatient who build the game.</summary>
    public void HasWorked(float seconds) => worked += seconds;

    static bool IsFree(GameWorld world) =>
        !WorldState.UIInputBlocked && !WorldState.IsDialogue && world.Data.gpd.tutorialData.firstCarAssembleCompleted
        && world.player is { } player && !player.state.flags.IsInCar && !player.state.HoldsSomething() && world.attention?.IsFree() == true;
}
