namespace Kestrum;

/// <summary>Counts how long the player takes for a car until it is complete the first time, by the clock on the wall; a paused game does not count.</summary>
public sealed class CarAssemblingTimer : Component, IEveryFrame
{
    CarData? _carData;

    public void Begin(CarAssembler assembler)
    {
        _carData = assembler.Container.carData;
        Enabled = !_carData.assembledFirstTime;
    }

    public void EveryFrame(float seconds)
    {
        if (_carData!.assembledFirstTime) Enabled = false;
        else if (Stage.Clock.TimeScale > 0) _carData.timeTookToFirstAssemble += Stage.Clock.RealFrameSeconds;
    }
}
