namespace Kestrum;

/// <summary>Where bolts are loose the wrench comes to the player's hand by itself, from its place or from his belt.</summary>
public sealed class ToolBelt(PlayerController player)
{
    static readonly Vector3 belt = new(0.2f, -0.7f, 0.1f); // from where the hands hold things

    const float Near = 12;

    /// <summary>Where there is none, he asks for it many times a second.</summary>
    const double SecondsBetweenSearches = 1;

    Wrench? ownWrench;
    bool isFromBelt;
    double nextSearch;

    internal bool HasWrenchAtBelt => !player.state.HoldsSomething() && FindWrench() != null;

    /// <summary>Also with his arms full.</summary>
    internal bool HasWrench => FindWrench() != null;

    /// <summary>The wrench in his hand is on its way to the belt: nobody has to put it down.</summary>
    internal bool TakesWrenchBack => isFromBelt && player.state.entHeldMain is Wrench;

    /// <summary>After the last bolt it goes back to where it was taken from: the hand or the belt.</summary>
    public void PutWrenchBack()
    {
        if (!player.state.IsHolding(out Wrench? wrench)) return;
        wrench.BackToHand(player.holdingPoint);
        if (!isFromBelt)
        {
            player.animator?.PlayGrabToIdle(wrench);
            return;
        }
        isFromBelt = false;
        player.Hands.SetHoldNothing();
        wrench.Object.Active = false;
    }

    /// <summary>Whoever reaches for a part with the wrench in his hand wants both hands free, and no errand to put it down.</summary>
    internal void FreeHands()
    {
        if (!player.state.IsHolding(out Wrench? wrench)) return;
        player.Hands.SetHoldNothing();
        wrench.Object.Active = false;
        TellOfBelt();
    }

    internal bool TakeWrenchFromBelt()
    {
        if (!HasWrenchAtBelt || FindWrench() is not { } wrench) return false;
        isFromBelt = true;
        bool liesNear = wrench.Object.ActiveInTree && Vector3.Distance(wrench.Transform.Position, player.Transform.Position) < Near;
        wrench.Object.Active = true;
        if (!liesNear) wrench.Transform.Position = player.holdingPoint.PointToWorld(belt);
        player.Hands.Grab(wrench);
        TellOfBelt();
        return true;
    }

    internal void CommandRemoveDrainageCap()
    {
        if (WorldState.AssembleBlocked || player.state.entLookAt is not DrainageCap plug) return;
        TakeWrenchFromBelt();
        if (!player.state.IsHolding(out Wrench? wrench))
        {
            PlayerMessages.Say("prompt_wrench_required", 1);
            return;
        }
        player.car?.Tanks.DrainLiquid(plug.liquidType);
        wrench.AnimateRotation(null, isFromBelt ? PutWrenchBack : null);
        player.world.asmSounds?.PlayTurning(null);
    }

    void TellOfBelt()
    {
        if (!player.world.Data.gpd.tutorialData.knowsBelt) PlayerMessages.Say("wrench_at_belt", 3);
        player.world.Data.gpd.tutorialData.knowsBelt = true;
    }

    Wrench? FindWrench()
    {
        if (ownWrench.IsAlive()) return ownWrench;
        double now = player.Stage.Clock.RealSeconds;
        if (now < nextSearch) return null;
        nextSearch = now + SecondsBetweenSearches;
        return ownWrench = player.Stage.Scenes.FindFirst<Wrench>(includeInactive: true);
    }
}
