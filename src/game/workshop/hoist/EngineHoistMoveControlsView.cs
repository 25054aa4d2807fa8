namespace Kestrum;

/// <summary>The chain: lets the hook down and pulls it up.</summary>
public sealed class EngineHoistMoveControlsView : Usable
{
    [Handed] readonly IWithWorkshop world = null!;

    EngineStandSystem? System => world.assemblingScene?.standSystem;

    // At the last link there is nothing more to pull, but what hangs there still has to come off.
    public override Offer? MainNow => System is { hoist.IsLowest: false } or { engineAtHoist: true, IsLifting: false } ? main : null;
    public override Offer? OtherNow => System is { hoist.IsHighest: false } ? other : null;

    /// <summary>An engine that hangs over its place goes all the way down.</summary>
    public override void Use(PlayerController player)
    {
        if (player.car is not { } car || System?.UnHoistEngine(car) != true) System?.LowerHoist();
    }

    public override void UseOther(PlayerController player) => System?.RaiseHoist();
}
