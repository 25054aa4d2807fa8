namespace Kestrum;

/// <summary>What goes on in a car while the player is about. The slower a thing changes, the more seldom it is looked at.</summary>
public sealed partial class CarView : IEveryFrame
{
    const int FramesBetweenLooks = 4;

    /// <summary>Above it nobody gets out, in km/h.</summary>
    public float maxSpeedForButton = 10;

    public void EveryFrame(float seconds)
    {
        if (carData is not { } data || _viewState == ECarViewState.None) return;
        if (!IsDriving) Lights.ShineWhileParked(seconds);
        if (!WorldState.IgnoreCarLiquidsForStats && (IsDriving || _viewState == ECarViewState.Assembling)) UseUp(data);
        if (IsDriving) ReadController();
        else State.isAccelerating = false;
        BrakeGlow.GlowBrakes(seconds);
        if (Stage.Clock.Frame % FramesBetweenLooks == 0) UpdateView();
    }

    void UseUp(CarData data)
    {
        if (Assembler == null) return;
        CarUpkeep.UpdateLiquidsAndTemperature(this, Assembler.Container.partsConfig, data);
        CarUpkeep.UpdateBatteryCharge(this);
        if (!IsDriving) return;
        CarUpkeep.CheckTorqueAndOverheat(data, State.engineTemperature, out float power, out _);
        Quorv.Engine?.SetTorqueLimiter(power);
    }

    void ReadController()
    {
        Quorv_CarController car = Quorv;
        // An idling engine has torque as well, and must not drink like one on the road.
        (State.speed, State.isAccelerating) = (car.speed, car.throttleInput_P > 0 && car.producedEngineTorque > 0);
        State.highSpeedToExit = MathF.Abs(car.speed) > maxSpeedForButton;
    }

    void UpdateView()
    {
        Engine.ShakeEngine();
        if (Assembler == null) return;
        Doors.UpdateDoorStates();
        Covered.ShowCovered();
        Gaps.Show();
        Tanks.fuelSlot?.SetColliderState(Doors.FuelCap is not { Flags.IsInstalled: true } flap || flap.Flags.isOpen);
        if (IsDriving) OfferFuelFlap(world.mainCarView == this && world.hero is { state.flags.IsInCar: false });
        Lights.UpdateLightsState();
    }
}
