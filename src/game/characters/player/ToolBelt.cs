namespace Kestrum;

/// <summary>Whoever has turned his first bolt wears the wrench at his belt: where bolts are loose it comes to his hand by itself.</summary>
public sealed class ToolBelt(PlayerController player)
{
    static readonly Vector3 belt = new(0.2f, -0.7f, 0.1f); // from where the hands hold things

    Wrench? ownWrench;
    bool isFromBelt;

    internal bool HasWrenchAtBelt => !player.state.HoldsSomething() && player.world.Data.statsData.screwsInstalled > 0 && FindWrench() != null;

    /// <summary>After the last bolt it goes back to where it was taken from: the hand or the belt.</summary>
    public void PutWrenchBack()
    {
        if (!player.state.IsHolding(out Wrench? wrench)) return;
        wrench.BackToHand(player.holdingPoint);
        if (!isFromBelt) return;
        isFromBelt = false;
        player.Hands.SetHoldNothing();
        wrench.Object.Active = false;
    }

    /// <summary>Whoever reaches for a part with the wrench in his hand wants both hands free, and no errand to put it down.</summary>
    internal void FreeHands()
    {
        if (!player.state.IsHolding(out Wrench? wrench)) return;
        if (player.world.Data.statsData.screwsInstalled == 0)
        {
            player.Hands.CommandDrop();
            return;
        }
        player.Hands.SetHoldNothing();
        wrench.Object.Active = false;
    }

    internal bool TakeWrenchFromBelt()
    {
        if (!HasWrenchAtBelt || FindWrench() is not { } wrench) return false;
        isFromBelt = true;
        wrench.Object.Active = true;
        wrench.Transform.Position = player.holdingPoint.PointToWorld(belt);
        player.Hands.PickupProp(wrench, wrench.prop);
        if (!player.world.Data.gpd.tutorialData.knowsBelt) PlayerMessages.Say("wrench_at_belt", 3);
        player.world.Data.gpd.tutorialData.knowsBelt = true;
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
        player.world.asmSounds?.PlayScrewInstalled();
    }

    Wrench? FindWrench() => ownWrench.IsAlive() ? ownWrench : ownWrench = player.Stage.Scenes.FindFirst<Wrench>(includeInactive: true);
}
