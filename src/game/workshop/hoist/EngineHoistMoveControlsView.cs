namespace Kestrum;

/// <summary>The chain: lets the hook down and pulls it up.</summary>
public sealed class EngineHoistMoveControlsView : Usable
{
    [Handed] readonly IWithWorkshop world = null!;

    EngineStandSystem? System => world.assemblingScene?.standSystem;

    public override void Use(PlayerController player) => System?.LowerHoist();
    public override void UseOther(PlayerController player) => System?.RaiseHoist();
}
