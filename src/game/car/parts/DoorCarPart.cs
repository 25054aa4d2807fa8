namespace Kestrum;

/// <summary>A part that opens: a side door, the hood, the trunk lid or the fuel flap.</summary>
public sealed class DoorCarPart : CarPartWithScrews
{
    public EDoorType doorType;
    public CarDoor? door;

    public override void Init()
    {
        base.Init();
        door ??= Object.GetUpwards<CarDoor>(includeInactive: true);
        (Flags.isDoor, Flags.isOpen) = (true, false);
        door?.Flags = Flags;
    }

    public void OpenOrClose()
    {
        if (door == null) return;
        if (door.isOpen) door.Close();
        else door.Open();
    }

    public void ForceOpen()
    {
        if (door is { isOpen: false }) OpenOrClose();
    }

    public void ForceClose()
    {
        if (door is { isOpen: true }) OpenOrClose();
    }

    /// <summary>At once, without a sound.</summary>
    public void SetOpenAngle(bool open)
    {
        Flags.isOpen = open;
        door?.SetOpenAngle(open);
    }

    public override Quaternion Ajar(float share) =>
        door == null ? Quaternion.Identity : Quaternion.Slerp(Quaternion.Identity, Quaternion.Conjugate(door.closedAngles) * door.openAngles, share);

    /// <summary>Somebody may have opened it while it waited for that.</summary>
    public override void PushHome()
    {
        door?.Reset();
        base.PushHome();
    }

    public override void ResetState()
    {
        door?.Reset();
        SetUninstalledState();
    }
}
