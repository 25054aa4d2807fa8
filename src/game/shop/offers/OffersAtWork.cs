namespace Kestrum;

/// <summary>In the workshop: whoever has been at it for long hears that there is help, and what it costs. Never while he drives, talks or has his hands full.</summary>
public sealed class OffersAtWork : Component, IEveryFrame
{
    const float BetweenLooks = 2, SecondsToRead = 8;

    [Handed] readonly GameWorld world = null!;

    float worked, untilLook;

    void IEveryFrame.EveryFrame(float seconds)
    {
        worked += seconds;
        if ((untilLook -= seconds) > 0) return;
        untilLook = BetweenLooks;
        if (!IsFree(world) || world.mainCarView is not { State.isInsideGarage: true, Assembler.Container.progress.Value: var progress }) return;
        if (world.offers.WhileBuilding(progress, worked) is not { } offer) return;
        world.offers.HasShown(offer);
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{offer.Reason}\n{offer.Title}: {offer.Price.ToString("N0", RLM.Culture)}", SecondsToRead, 1));
    }

    /// <summary>For the impatient who build the game.</summary>
    public void HasWorked(float seconds) => worked += seconds;

    static bool IsFree(GameWorld world) =>
        !WorldState.UIInputBlocked && !WorldState.IsDialogue && world.Data.gpd.tutorialData.firstCarAssembleCompleted
        && world.player is { } player && !player.state.flags.IsInCar && !player.state.HoldsSomething() && world.attention?.IsFree() == true;
}
