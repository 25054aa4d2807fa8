namespace Kestrum;

/// <summary>Who sits in the car hears its engine through the firewall, and all else through closed windows.</summary>
[Needs<EngineSound>]
public sealed class EngineSoundViewSwitch : Component, ILateFrame
{
    const float TurnsHead = 6; // a second
    const float Glass = 3000; // hertz that still get through

    [Handed] readonly GameWorld world = null!;
    Quorv_CarController? car;
    EngineSound sound = null!;
    bool isInside;

    public void InteriorOn() => Switch(true);
    public void ExteriorOn() => Switch(false);

    public void LateFrame(float seconds)
    {
        if (IsDriverInside()) InteriorOn();
        else ExteriorOn();
        sound.Inside = Smooth.Towards(sound.Inside, isInside ? 1 : 0, seconds * TurnsHead);
    }

    protected override void OnCreated() => (car, sound) = (Object.GetUpwards<Quorv_CarController>(includeInactive: true), Object.Get<EngineSound>()!);
    protected override void OnDisabled() => ExteriorOn();

    bool IsDriverInside() => car is { IsPlayers: true } && SeatDisplay.IsFromSeat(world);

    void Switch(bool toInside)
    {
        if (isInside == toInside) return;
        isInside = toInside;
        Stage.Mixer[SoundGroup.Car].LowPass = toInside ? Glass : 0;
    }
}
