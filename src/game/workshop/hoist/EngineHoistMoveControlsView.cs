namespace Kestrum;

/// <summary>The chain: lets the hook down and pulls it up.</summary>
public sealed class EngineHoistMoveControlsView : Usable
{
    static EngineStandSystem? System => GameWorld.Self.assemblingScene?.standSystem;

    public override void Use(PlayerController player) => System?.LowerHoist();
    public override void UseOther(PlayerController player) => System?.RaiseHoist();
}
