namespace Kestrum;

/// <summary>Lamps shine when they are screwed in and there is a charged battery. The switches are those of the controller.</summary>
public sealed partial class CarView
{
    bool shines;

    bool HasPower => WorldState.IgnoreCarLiquidsForStats || carData == null || Assembler == null
        || carData.batteryCharge >= LeastCharge && Assembler.IsFullInstalledPlaceID(CarAssembler.PlaceId_Battery);

    public void SwitchLights(bool on) => State.lightsOn = Quorv.LightsFlags.lowBeamHeadlights = Quorv.LightsFlags.highBeamHeadlights = on;
    public void ForceTurnOnLights() => SwitchLights(true);
    public void ForceTurnOffLights() => SwitchLights(false);

    /// <summary>Whether the headlights light up the road, or only glow.</summary>
    public void ToggleRealtimeLights(bool state)
    {
        foreach (Quorv_Light light in Quorv.Lights?.Lights ?? [])
            if (light.lightType == Quorv_Light.LightType.Headlight_HighBeam)
                light.ToggleRealtimeFlag(state);
    }

    public void SwitchBlinkerLightL(bool on) => State.blinkerLeftOn = Quorv.LightsFlags.indicatorsLeft = on;
    public void SwitchBlinkerLightR(bool on) => State.blinkerRightOn = Quorv.LightsFlags.indicatorsRight = on;
    public void SwitchEmergencyLights(bool on) => State.emergencyLightsOn = Quorv.LightsFlags.indicatorsAll = on;

    public void PlayHonkSound() => Honk(true);
    public void StopHonkSound() => Honk(false);

    public void UpdateLightsState()
    {
        if (carData == null || Assembler == null || Quorv.Lights is not { } set) return;
        bool hasPower = HasPower;
        if (!hasPower) LosePower();
        State.lightsOn = hasPower && (Quorv.LightsFlags.lowBeamHeadlights || Quorv.LightsFlags.highBeamHeadlights);
        for (int i = 0; i < set.Lights.Count; i++)
        {
            Quorv_Light light = set.Lights[i];
            light.UpdateDisabled(!hasPower || light.lightPartPlaceId != "" && !Assembler.IsFullInstalledPlaceID(light.lightPartPlaceId));
        }
    }

    /// <summary>Nothing comes on again by itself once the battery is charged.</summary>
    void LosePower()
    {
        Quorv.LightsFlags.SwitchOff();
        strobeLight.Off();
        if (IsMusicOn) interiorSound?.Stop();
    }

    /// <summary>Whoever forgets to switch them off finds an empty battery.</summary>
    void ShineWhileParked(float seconds)
    {
        bool isOn = Quorv.LightsFlags.IsAnySwitchedOn;
        if (isOn || shines) Quorv.Lights?.QuorvUpdate(Quorv, seconds);
        shines = isOn;
    }

    void Honk(bool on)
    {
        if (Quorv.Audio is { } audio) audio.Honks = on;
    }
}
