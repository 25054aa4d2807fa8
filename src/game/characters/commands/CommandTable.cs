/*
 * Turns the kind of thing held, the kind looked at and the facts gathered in CommandFacts into the
 * commands for both buttons. Three tables serve a player who is seated, holds something or has
 * empty hands, and each has its own For method that hands it to First. First goes from top to
 * bottom and returns the first rule that fits, so the order of rows is part of their meaning:
 * narrow rows stand above wide ones. A rule can only ask that facts hold, not that they are
 * absent, so an exception is an earlier row.
 */
using static Kestrum.ECommand;
using Kind = Kestrum.EntityType;

namespace Kestrum;

/// <summary>What the two buttons do with a car, its parts and what is carried to it; machines and tools say it themselves. Of several rules that fit, the first one counts.</summary>
static class CommandTable
{
    /// <summary>
    /// No row here asks for Near or Beside, so distance does not count from the seat. Where nothing
    /// fits, both buttons stay empty, as there is no closing row for the rest like that of the
    /// holding table.
    /// </summary>
    static readonly CommandRule[] inCar =
    [
        new(Kind.None, Kind.IgnitionKey, Fact.None, ToggleEngine),
        new(Kind.None, Kind.CarPart, Fact.MusicControls, ECommand.MusicControls),
        new(Kind.None, Kind.Npc, Fact.Talks, TalkWithNpc),
        new(Kind.None, Kind.CarPart, Fact.Door | Fact.Installed, OpenClose),
    ];

    /// <summary>
    /// Rows that name a held kind come first; the three with None in its place serve whatever found
    /// nothing above. The very last fits everything, so a load can still be dropped when no other
    /// row applies. An occupied fuel slot of a car would also fit the funnel's InstallFuelGun row,
    /// so the row with Occupied has to catch it before. With Door, Installed and LooseBolts set, a
    /// wrench gets EnterScrewing while ScrewingAllowed holds, and OpenClose otherwise.
    /// </summary>
    static readonly CommandRule[] holding =
    [
        new(Kind.CarPart, Kind.CarPart, Fact.Near | Fact.OwnGhost, Install, Drop),
        new(Kind.CarPart, Kind.CarPart, Fact.Near | Fact.Door | Fact.Installed, OpenClose, Drop),
        new(Kind.CarPart, Kind.CarPart, Fact.Near | Fact.OpenSocket, Install, Drop),
        new(Kind.CarPart, Kind.WheelBalanceSlot, Fact.Near | Fact.HoldsWheel, AttachWheelToBalancer, Drop),
        new(Kind.CarPart, Kind.CarTrunk, Fact.Near, PutIntoTrunk, Drop),
        new(Kind.CarPart, Kind.CanisterSlot, Fact.HoldsNitro, PutItemToSlot, Drop),

        new(Kind.Prop, Kind.CarPart, Fact.Near | Fact.Door | Fact.Installed, OpenClose, Drop),
        new(Kind.Prop, Kind.GenericSlot, Fact.None, PutItemToSlot, Drop),
        // Nobody means to drop his load before the open trunk.
        new(Kind.Prop, Kind.CarTrunk, Fact.Near, PutIntoTrunk),
        new(Kind.Prop, Kind.Npc, Fact.Beside | Fact.TakesItem, GiveToNpc, Drop),

        new(Kind.Wrench, Kind.DrainageCap, Fact.None, RemoveDrainageCap, Drop),
        new(Kind.Wrench, Kind.CarTrunk, Fact.Near, PutIntoTrunk, Drop),
        // Before the door rule: a door whose bolts are loose could never be bolted otherwise.
        new(Kind.Wrench, Kind.CarPart, Fact.LooseBolts | Fact.Installed | Fact.ScrewingAllowed, EnterScrewing, Drop),
        new(Kind.Wrench, Kind.CarPart, Fact.Door | Fact.Installed, OpenClose, Drop),
        new(Kind.Wrench, Kind.CarPart, Fact.Near | Fact.Suspect | Fact.Installed, Check, Drop),
        new(Kind.Wrench, Kind.CarPart, Fact.Near | Fact.Loose, Grab, Drop),

        new(Kind.FuelGun, Kind.FuelsSlot, Fact.None, InstallFuelGun, Drop),

        new(Kind.Soda, Kind.CarTrunk, Fact.Near, PutIntoTrunk, Drop),
        new(Kind.Soda, Kind.Npc, Fact.Beside | Fact.TakesItem, GiveToNpc, Drop),

        new(Kind.Ball, Kind.CarTrunk, Fact.Near, PutIntoTrunk, Drop),

        new(Kind.LiquidCanister, Kind.CanisterSlot, Fact.None, PutItemToSlot, Drop),
        new(Kind.LiquidCanister, Kind.CarPart, Fact.Door | Fact.Installed, OpenClose, Drop),
        new(Kind.LiquidCanister, Kind.None, Fact.TankFits, PourLiquidToTank, Drop),

        new(Kind.FuelFunnel, Kind.FuelsSlot, Fact.CarFuelSlot | Fact.Occupied, ECommand.None, Drop),
        new(Kind.FuelFunnel, Kind.FuelsSlot, Fact.CarFuelSlot, InstallFuelGun, Drop),
        new(Kind.FuelFunnel, Kind.CarPart, Fact.Door | Fact.Installed, OpenClose, Drop),

        new(Kind.Booster, Kind.CarPart, Fact.IsBattery, BeginCharging, Drop),

        new(Kind.None, Kind.Npc, Fact.Beside | Fact.Talks, TalkWithNpc, Drop),
        new(Kind.None, Kind.CarPart, Fact.Door | Fact.Installed, OpenClose, Drop),
        new(Kind.None, Kind.None, Fact.None, ECommand.None, Drop),
    ];

    /// <summary>
    /// Rows for a Fixed part go from special to plain, since the last of them, Fixed alone, would
    /// fit them all. A nearby installed door with neither Locked, Suspect nor LooseBolts gets
    /// Uninstall and OpenClose; once Locked, it is caught by the second row, which offers only
    /// OpenClose. A row with None as its command ends the search too: without it, a Refused prop
    /// would go on to Grab.
    /// </summary>
    static readonly CommandRule[] emptyHanded =
    [
        new(Kind.None, Kind.CarPart, Fact.Ghost, ECommand.None),
        new(Kind.None, Kind.CarPart, Fact.Locked | Fact.Door | Fact.Installed, OpenClose),
        new(Kind.None, Kind.CarPart, Fact.Suspect | Fact.Installed, Check),
        new(Kind.None, Kind.CarPart, Fact.Loose, Grab),
        new(Kind.None, Kind.CarPart, Fact.Fixed | Fact.OpenFuelFlap, Uninstall, CloseFuelCap),
        new(Kind.None, Kind.CarPart, Fact.Fixed | Fact.MusicControls, ECommand.MusicControls, Uninstall),
        // On the same button as with the wrench in the hand, where the other one drops that.
        new(Kind.None, Kind.CarPart, Fact.Fixed | Fact.LooseBolts | Fact.Installed | Fact.ScrewingAllowed | Fact.WrenchAtBelt, EnterScrewing, Uninstall),
        new(Kind.None, Kind.CarPart, Fact.Fixed | Fact.Door, Uninstall, OpenClose),
        new(Kind.None, Kind.CarPart, Fact.Fixed | Fact.LooseBolts, EnterScrewing, Uninstall),
        new(Kind.None, Kind.CarPart, Fact.Fixed, Uninstall),

        new(Kind.None, Kind.Prop, Fact.Talks, TalkWithNpc),
        new(Kind.None, Kind.Prop, Fact.Refused, ECommand.None),
        .. Grabbed(Kind.Prop, Kind.Wrench, Kind.PaintGun, Kind.Polisher, Kind.Soda, Kind.PaintCleaner, Kind.Ball, Kind.MusicalRecord, Kind.LiquidCanister, Kind.Snowball, Kind.CarNumberPlate, Kind.StrobeLight, Kind.Toy, Kind.EngineHoist),

        // On the other button than the one that has put it there, or one press too many would end it before the fuel runs.
        new(Kind.None, Kind.None, Fact.NozzleInCar, ECommand.None, UninstallFuelgun),
        new(Kind.None, Kind.FuelGun, Fact.None, UninstallFuelgun),
        new(Kind.None, Kind.FuelsSlot, Fact.Occupied, UninstallFuelgun),
        new(Kind.None, Kind.FuelsSlot, Fact.NozzleWaits, InstallFuelGun),
        new(Kind.None, Kind.GenericSlot, Fact.Occupied, Grab),
        new(Kind.None, Kind.CanisterSlot, Fact.Occupied, Grab),
        new(Kind.None, Kind.Npc, Fact.Talks, TalkWithNpc),
        new(Kind.None, Kind.FuelFunnel, Fact.Installed, UninstallFuelgun),
        new(Kind.None, Kind.FuelFunnel, Fact.None, Grab),
        new(Kind.None, Kind.DrainageCap, Fact.None, RemoveDrainageCap),
        new(Kind.None, Kind.SimpleAssemblePart, Fact.None, Grab),
        new(Kind.None, Kind.Booster, Fact.Busy, SpeedUpProcess),
        new(Kind.None, Kind.Booster, Fact.None, Grab),
    ];

    /// <summary>All that it can ever put on a button.</summary>
    public static IEnumerable<ECommand> Commands =>
        inCar.Concat(holding).Concat(emptyHanded).SelectMany(static rule => new[] { rule.Main, rule.Other }).Distinct().Where(static command => command != ECommand.None);

    /// <summary>
    /// None can be passed as the held kind because no row of this table names one; a row that did
    /// would not fit here.
    /// </summary>
    public static CommandRule ForSeated(Kind lookedAt, Fact facts) => First(inCar, Kind.None, lookedAt, facts);

    /// <summary>
    /// Finds a rule in every case, thanks to the closing row. Distance is left to the rows, which
    /// ask for Near or Beside where it matters.
    /// </summary>
    public static CommandRule ForHolding(Kind held, Kind lookedAt, Fact facts) => First(holding, held, lookedAt, facts);

    /// <summary>Empty hands reach no farther than an arm and a step; a word does.</summary>
    public static CommandRule ForEmptyHands(Kind lookedAt, Fact facts) =>
        (facts & (lookedAt == Kind.Npc ? Fact.Beside : Fact.Near)) == 0 ? default : First(emptyHanded, Kind.None, lookedAt, facts);

    static CommandRule First(CommandRule[] rules, Kind held, Kind lookedAt, Fact facts)
    {
        foreach (CommandRule rule in rules)
            if (rule.Fits(held, lookedAt, facts))
                return rule;
        // Both commands of a default rule are None, so callers get an empty pair of buttons and no
        // null.
        return default;
    }

    /// <summary>
    /// Makes one row for each kind, without facts, so it fits whenever such a thing is looked at.
    /// Rows that treat one of these kinds differently, as Talks and Refused do for Prop, must stand
    /// above the place where these are spread in.
    /// </summary>
    static IEnumerable<CommandRule> Grabbed(params Kind[] kinds) => kinds.Select(static kind => new CommandRule(Kind.None, kind, Fact.None, Grab));
}
