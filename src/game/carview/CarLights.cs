namespace Kestrum;

/// <summary>Lamps shine when they are screwed in and there is a charged battery. The switches are those of the controller.</summary>
public sealed class CarLights(CarView car)
{
    /// <summary>In seconds: it winks, so that whoever looks elsewhere turns round.</summary>
    const float WinkSeconds = 0.16f, GlimpseSeconds = 0.7f;

    const float OnItsWay = 0.7f;

    bool shines, haveComeOn;
    double looksAgainAt = double.PositiveInfinity;

    internal bool HasPower => WorldState.IgnoreCarLiquidsForStats || car.carData == null || car.Assembler == null
        || car.carData.batteryCharge >= CarEngine.LeastCharge && car.Assembler.IsFullInstalledPlaceID(CarAssembler.PlaceId_Battery);

    /// <summary>Why nothing comes on; null while there is power.</summary>
    public Need? NeededForPower =>
        HasPower ? null
        : !car.Assembler!.IsFullInstalledPlaceID(CarAssembler.PlaceId_Battery) ? car.Assembler.Rules.NeededFor(CarAssembler.PlaceId_Battery)
        : new Need(car.State.isInsideGarage ? "msg_no_battery_charge" : "msg_no_battery_charge_away");

    public void SwitchLights(bool on) => car.State.lightsOn = car.Quorv.LightsFlags.lowBeamHeadlights = car.Quorv.LightsFlags.highBeamHeadlights = on;
    public void ForceTurnOnLights() => SwitchLights(true);
    public void ForceTurnOffLights() => SwitchLights(false);

    /// <summary>A new lamp lights up for a moment, and with a new battery all that are there.</summary>
    public void TryOut()
    {
        if (HasPower && !car.State.lightsOn) car.StartRoutine(Glimpse());
    }

    IEnumerator<Wait> Glimpse()
    {
        ForceTurnOnLights();
        yield return Wait.Seconds(WinkSeconds);
        ForceTurnOffLights();
        yield return Wait.Seconds(WinkSeconds);
        ForceTurnOnLights();
        yield return Wait.Seconds(GlimpseSeconds);
        ForceTurnOffLights();
    }

    /// <summary>Whoever drives off in the dark need not look for the switch.</summary>
    public void ComeOnInTheDark()
    {
        if (car.State.lightsOn || car.Stage.Scenes.FindFirst<DayTimes>() is not { IsDark: true }) return;
        SwitchLights(true);
        haveComeOn = true;
    }

    /// <summary>What he did not switch on he would not think of switching off.</summary>
    public void GoOutWithEngine()
    {
        if (haveComeOn) SwitchLights(false);
        haveComeOn = false;
    }

    /// <summary>Whether the headlights light up the road, or only glow.</summary>
    public void ToggleRealtimeLights(bool state)
    {
        foreach (Quorv_Light light in car.Quorv.Lights?.Lights ?? [])
            if (light.lightType == Quorv_Light.LightType.Headlight_HighBeam)
                light.ToggleRealtimeFlag(state);
    }

    public void SwitchBlinkerLightL(bool on) => car.State.blinkerLeftOn = car.Quorv.LightsFlags.indicatorsLeft = on;
    public void SwitchBlinkerLightR(bool on) => car.State.blinkerRightOn = car.Quorv.LightsFlags.indicatorsRight = on;
    public void SwitchEmergencyLights(bool on) => car.State.emergencyLightsOn = car.Quorv.LightsFlags.indicatorsAll = on;

    public void PlayHonkSound() => Honk(true);
    public void StopHonkSound() => Honk(false);

    public void UpdateLightsState()
    {
        if (car.carData == null || car.Assembler == null || car.Quorv.Lights is not { } set) return;
        if (car.Stage.Clock.Seconds > looksAgainAt) FindNew();
        bool hasPower = HasPower;
        if (!hasPower) LosePower();
        car.State.lightsOn = hasPower && (car.Quorv.LightsFlags.lowBeamHeadlights || car.Quorv.LightsFlags.highBeamHeadlights);
        for (int i = 0; i < set.Lights.Count; i++)
        {
            Quorv_Light light = set.Lights[i];
            light.UpdateDisabled(!hasPower || light.lightPartPlaceId != "" && !car.Assembler.IsFullInstalledPlaceID(light.lightPartPlaceId));
        }
    }

    /// <summary>Nothing comes on again by itself once the battery is charged.</summary>
    void LosePower()
    {
        car.Quorv.LightsFlags.SwitchOff();
        car.Accessories.strobeLight.Off();
        if (car.Stereo.IsMusicOn) car.Stereo.interiorSound?.Stop();
    }

    /// <summary>Somebody may fit a lamp while others shine. It is on its way for a moment.</summary>
    internal void ExpectNew() => looksAgainAt = car.Stage.Clock.Seconds + OnItsWay;

    void FindNew()
    {
        looksAgainAt = double.PositiveInfinity;
        if (!car.IsDriving && !shines || car.Quorv.Lights is not { } set) return;
        set.Init(car.Quorv, car.IsDriving);
        UpdateLightsState();
        set.QuorvUpdate(car.Quorv, 0);
    }

    /// <summary>Whoever forgets to switch them off finds an empty battery.</summary>
    internal void ShineWhileParked(float seconds)
    {
        bool isOn = car.Quorv.LightsFlags.IsAnySwitchedOn;
        // Lamps may have come on or off since he last drove.
        if (isOn && !shines) car.Quorv.Lights?.Init(car.Quorv, active: false);
        if (isOn || shines) car.Quorv.Lights?.QuorvUpdate(car.Quorv, seconds);
        shines = isOn;
    }

    void Honk(bool on)
    {
        if (car.Quorv.Audio is { } audio) audio.Honks = on;
    }
}
