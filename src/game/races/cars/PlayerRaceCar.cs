namespace Kestrum;

/// <summary>The player as a racer; it comes to his car for the time of a race.</summary>
public sealed class PlayerRaceCar : BaseRaceCar
{
    readonly Quorv_Inputs rest = new() { brakeInput = 0.45f };

    public override string ID => "player";

    /// <summary>Whoever has arrived rolls out; his hands are free for the picture.</summary>
    public override void OffOnFinish() => quorv.Inputs?.OverrideInputs(rest);
}
