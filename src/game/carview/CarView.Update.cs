namespace Kestrum;

/// <summary>What goes on in a car while the player is about. The slower a thing changes, the more seldom it is looked at.</summary>
public sealed partial class CarView : IEveryFrame
{
    const int FramesBetweenLooks = 4;

    public void EveryFrame(float seconds)
    {
        if (carData is not { } data || !(IsDriving || _viewState == ECarViewState.Assembling)) return;
        if (!WorldState.IgnoreCarLiquidsForStats) UseUp(data);
        if (IsDriving) ReadController();
        if (Stage.Clock.Frame % FramesBetweenLooks == 0) UpdateView();
    }

    void UseUp(CarData data)
    {
        if (Assembler == null) return;
        CarAssembler.UpdateLiquidsAndTemperature(this, Assembler.Container.partsConfig, data);
        CarAssembler.UpdateBatteryCharge(this);
        if (!IsDriving) return;
        CarAssembler.CheckTorqueAndOverheat(data, State.engineTemperature, out float power, out _);
        Quorv.Engine?.SetTorqueLimiter(power);
    }

    void ReadController()
    {
        Quorv_CarController car = Quorv;
        (State.speed, State.isAccelerating) = (car.speed, car.producedEngineTorque > 0);
        State.highSpeedToExit = MathF.Abs(car.speed) > maxSpeedForButton;
        State.lightsOn = car.LightsFlags.lowBeamHeadlights || car.LightsFlags.highBeamHeadlights;
    }

    void UpdateView()
    {
        ShakeEngine();
        ShowEngine();
        fuelSlot?.SetColliderState(FuelCap is not { Flags.IsInstalled: true } flap || flap.Flags.isOpen);
        if (IsDriving) UpdateLightsState();
    }

    /// <summary>Nobody can see it below a closed hood, out on the road.</summary>
    void ShowEngine()
    {
        bool isSeen = IsHoodOpen() || State.isInsideGarage || !State.engineAttached;
        if (isSeen == State.engineShown) return;
        State.engineShown = isSeen;
        enginePartsParent?.Object.Active = isSeen;
    }
}
