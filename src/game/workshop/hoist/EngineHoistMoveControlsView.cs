namespace Kestrum;

/// <summary>The chain: lets the hook down and pulls it up.</summary>
public sealed class EngineHoistMoveControlsView : Usable
{
    [Handed] readonly IWithWorkshop world = null!;

    EngineStandSystem? System => world.assemblingScene?.standSystem;

    // At the last link there is nothing more to pull.
    public override Offer? MainNow => System is { hoist.IsLowest: false } ? main : null;
    public override Offer? OtherNow => System is { hoist.IsHighest: false } ? other : null;

    public override void Use(PlayerController player) => System?.LowerHoist();
    public override void UseOther(PlayerController player) => System?.RaiseHoist();
}
