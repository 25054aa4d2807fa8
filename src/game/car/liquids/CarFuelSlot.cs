namespace Kestrum;

/// <summary>The filler behind a car's fuel flap.</summary>
public sealed class CarFuelSlot : FuelGunSlot
{
    public DoorCarPart? door;

    /// <summary>Somebody stands at a pump and has to open the flap first.</summary>
    [NotAuthored] public bool WantsFlapOpen { get; private set; }

    /// <summary>Hangs at the pump for this car, and its hose reaches here.</summary>
    [NotAuthored] public Entity? WaitingNozzle { get; set; }

    public bool HasAnything() => !IsEmpty();
    public bool IsFuelCapOpen() => door is { Flags.isOpen: true };

    public void DisableOutline() => ShowOutlines(self: false, flap: false);
    public void SetOutlineDoor() => ShowOutlines(self: false, flap: true);
    public void SetOutlineSelf() => ShowOutlines(self: true, flap: false);

    public void SetColliderState(bool on) => collider?.Enabled = on;

    /// <summary>Nobody drives off with a funnel in the filler.</summary>
    public void RemoveConnectedFunnel()
    {
        if (connectedEntity is not FuelFunnel funnel) return;
        funnel.Throw();
        funnel.Highlight(true);
    }

    void ShowOutlines(bool self, bool flap)
    {
        SetOutline(self);
        WantsFlapOpen = flap;
        if (door == null) Clog.Log("No Fuel Cap!");
        else if (flap) door.ForceOutlineOn();
        else door.ForceOutlineOff();
    }
}
