namespace Kestrum;

/// <summary>Keeps the gas pedal of its car down, whatever is in the way.</summary>
public sealed class HeavyFoot : Component
{
    protected override void OnStarted() => Object.Get<Quorv_CarController>()!.Inputs!.OverrideInputs(new Quorv_Inputs { throttleInput = 1 });
}
