namespace Kestrum;

/// <summary>What the player has paid for lies somewhere until he has put it on his car. Nothing else comes before that, and whoever drives off without it hears of it once.</summary>
public sealed partial class AssemblingHelpSystem
{
    const float SecondsToRead = 4;

    Entity? remindedOf;

    /// <summary>False when nothing waits, or he is about something else.</summary>
    bool PointAtBought(CarView car)
    {
        if (WorldState.WorksForCustomer || HasFullHands || player.Building.LooseOne != null || FindNewFitting(car) is not { } thing) return false;
        PointAtThing(thing, "marker_pickup", thing.nameId);
        return true;
    }

    /// <summary>In its hand it would not lie.</summary>
    Fitting? FindNewFitting(CarView car)
    {
        foreach (Fitting fitting in world.fittings)
            if (fitting is { IsNew: true, prop.isHeld: false } && fitting.NeededFor(car, player.state) != Need.MoreOfCar)
                return fitting;
        return null;
    }

    void RemindOnTheRoad()
    {
        if (!player.IsAlive() || !player.state.flags.IsInCar || player.IsInWorkshop || WorldState.WorksForCustomer || player.car is not { State.engineRunning: true, Assembler: { } assembler } car) return;
        Entity? left = FindNewFitting(car) ?? (Entity?)assembler.Container.FindNewKit();
        if (left == null || left == remindedOf) return;
        remindedOf = left;
        PlayerMessages.Self?.Print(new PrintMsgArgs(RLM.TranslateInsert("msg_left_at_home", RLM.TranslateName(left.nameId)), SecondsToRead, 1));
    }
}
