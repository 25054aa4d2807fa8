namespace Kestrum;

/// <summary>What counts for the choice of a command, apart from the kinds of the two things.</summary>
[Flags]
public enum Fact : ulong
{
    None = 0,

    // How far the looked-at thing is.
    Near = 1, Beside = 1 << 1,

    // A car part that is looked at.
    Ghost = 1 << 2, OwnGhost = 1 << 3, Door = 1 << 4, Fixed = 1 << 5, Loose = 1 << 6, Locked = 1 << 7, LooseBolts = 1 << 8, OpenFuelFlap = 1 << 9,
    OpenSocket = 1 << 10, IsBattery = 1 << 11, Suspect = 1 << 12, MusicControls = 1 << 13,

    // What is held.
    HoldsWheel = 1 << 14, HoldsNitro = 1 << 15, WrenchAtBelt = 1ul << 31,

    // People and things.
    TakesItem = 1 << 20, Talks = 1 << 21, Occupied = 1 << 22, TankFits = 1 << 23, CarFuelSlot = 1 << 24, Busy = 1 << 25, Installed = 1 << 26,
    Refused = 1 << 29, ScrewingAllowed = 1 << 30, NozzleWaits = 1ul << 32, NozzleInCar = 1ul << 33,
}
