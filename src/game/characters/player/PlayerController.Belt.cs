namespace Kestrum;

/// <summary>Whoever has turned his first bolt wears the wrench at his belt: where bolts are loose it comes to his hand by itself.</summary>
public sealed partial class PlayerController
{
    static readonly Vector3 belt = new(0.2f, -0.7f, 0.1f); // from where the hands hold things

    Wrench? ownWrench;
    bool isFromBelt;

    internal bool HasWrenchAtBelt => !state.HoldsSomething() && world.Data.statsData.screwsInstalled > 0 && FindWrench() != null;

    /// <summary>After the last bolt it goes back to where it was taken from: the hand or the belt.</summary>
    public void PutWrenchBack()
    {
        if (!state.IsHolding(out Wrench? wrench)) return;
        wrench.BackToHand(holdingPoint);
        if (!isFromBelt) return;
        isFromBelt = false;
        SetHoldNothing();
        wrench.Object.Active = false;
    }

    bool TakeWrenchFromBelt()
    {
        if (!HasWrenchAtBelt || FindWrench() is not { } wrench) return false;
        isFromBelt = true;
        wrench.Object.Active = true;
        wrench.Transform.Position = holdingPoint.PointToWorld(belt);
        PickupProp(wrench, wrench.prop);
        return true;
    }

    void CommandRemoveDrainageCap()
    {
        if (WorldState.AssembleBlocked || state.entLookAt is not DrainageCap plug) return;
        TakeWrenchFromBelt();
        if (!state.IsHolding(out Wrench? wrench))
        {
            Say("prompt_wrench_required", 1);
            return;
        }
        car?.Tanks.DrainLiquid(plug.liquidType);
        wrench.AnimateRotation(null, isFromBelt ? PutWrenchBack : null);
        world.asmSounds?.PlayScrewInstalled();
    }

    Wrench? FindWrench() => ownWrench.IsAlive() ? ownWrench : ownWrench = Stage.Scenes.FindFirst<Wrench>(includeInactive: true);
}
