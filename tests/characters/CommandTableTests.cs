/*
 * Checks how what a player holds, what he looks at and a set of facts become the commands of his
 * two buttons. TheTwoButtons compares the plain rules, and NobodyTakesADoorOffByMistake sends them
 * through PlayerController.KindToCars as well. The last test covers his pace under a load. Only
 * static calls are compared, so no stage or world is set up.
 */
namespace Kestrum.Tests;

public class CommandTableTests
{
    /// <summary>
    /// Many rows differ by one fact, which shows what decides. A wrench at a door with loose bolts
    /// screws if ScrewingAllowed is set and opens the door if not. With empty hands the same facts
    /// give Uninstall and OpenClose, until WrenchAtBelt makes them EnterScrewing and Uninstall.
    /// </summary>
    [Theory]
    // Holding one thing, looking at another.
    [InlineData(EntityType.CarPart, EntityType.CarPart, Fact.Near | Fact.Ghost | Fact.OwnGhost, ECommand.Install, ECommand.Drop)]
    [InlineData(EntityType.CarPart, EntityType.CarPart, Fact.Ghost | Fact.OwnGhost, ECommand.None, ECommand.Drop)] // too far away
    [InlineData(EntityType.CarPart, EntityType.CarPart, Fact.Door | Fact.Installed, ECommand.OpenClose, ECommand.Drop)] // from any distance
    [InlineData(EntityType.CarPart, EntityType.WheelBalanceSlot, Fact.Near | Fact.HoldsWheel, ECommand.AttachWheelToBalancer, ECommand.Drop)]
    [InlineData(EntityType.CarPart, EntityType.WheelBalanceSlot, Fact.Near, ECommand.None, ECommand.Drop)]
    [InlineData(EntityType.Prop, EntityType.Npc, Fact.Near | Fact.Talks, ECommand.None, ECommand.Drop)]
    [InlineData(EntityType.Prop, EntityType.Npc, Fact.Near | Fact.Beside | Fact.Talks, ECommand.TalkWithNpc, ECommand.Drop)]
    [InlineData(EntityType.Wrench, EntityType.Npc, Fact.Near | Fact.Beside | Fact.Talks, ECommand.TalkWithNpc, ECommand.Drop)]
    [InlineData(EntityType.Wrench, EntityType.CarPart, Fact.Door | Fact.Installed | Fact.LooseBolts | Fact.ScrewingAllowed, ECommand.EnterScrewing, ECommand.Drop)]
    [InlineData(EntityType.Wrench, EntityType.CarPart, Fact.Door | Fact.Installed | Fact.LooseBolts, ECommand.OpenClose, ECommand.Drop)] // from inside a car
    [InlineData(EntityType.LiquidCanister, EntityType.CarPart, Fact.Door | Fact.Installed | Fact.TankFits, ECommand.OpenClose, ECommand.Drop)]
    [InlineData(EntityType.LiquidCanister, EntityType.LiquidTank, Fact.TankFits, ECommand.PourLiquidToTank, ECommand.Drop)]
    [InlineData(EntityType.FuelFunnel, EntityType.FuelsSlot, Fact.CarFuelSlot | Fact.Occupied, ECommand.None, ECommand.Drop)]
    [InlineData(EntityType.EngineHoist, EntityType.CarPart, Fact.Near, ECommand.None, ECommand.Drop)]
    // Empty hands.
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Near | Fact.Fixed | Fact.Installed | Fact.Door, ECommand.Uninstall, ECommand.OpenClose)]
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Fixed | Fact.Installed | Fact.Door, ECommand.None, ECommand.None)] // out of reach
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Near | Fact.Fixed | Fact.Door | Fact.OpenFuelFlap, ECommand.Uninstall, ECommand.CloseFuelCap)]
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Near | Fact.Fixed | Fact.LooseBolts, ECommand.EnterScrewing, ECommand.Uninstall)]
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Near | Fact.Fixed | Fact.Installed | Fact.Door | Fact.LooseBolts | Fact.ScrewingAllowed, ECommand.Uninstall, ECommand.OpenClose)]
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Near | Fact.Fixed | Fact.Installed | Fact.Door | Fact.LooseBolts | Fact.ScrewingAllowed | Fact.WrenchAtBelt, ECommand.EnterScrewing, ECommand.Uninstall)]
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Near | Fact.Loose, ECommand.Grab, ECommand.None)]
    [InlineData(EntityType.None, EntityType.CarPart, Fact.Near | Fact.Ghost, ECommand.None, ECommand.None)]
    [InlineData(EntityType.None, EntityType.FuelGun, Fact.Near, ECommand.UninstallFuelgun, ECommand.None)] // from its pump
    [InlineData(EntityType.None, EntityType.Booster, Fact.Near | Fact.Busy, ECommand.SpeedUpProcess, ECommand.None)]
    [InlineData(EntityType.None, EntityType.Booster, Fact.Near, ECommand.Grab, ECommand.None)]
    [InlineData(EntityType.None, EntityType.CarTrunk, Fact.Near, ECommand.None, ECommand.None)]
    public void TheTwoButtons(EntityType held, EntityType lookedAt, Fact facts, ECommand main, ECommand other)
    {
        // None stands for empty hands, which have a lookup of their own without a held thing.
        CommandRule rule = held == EntityType.None ? CommandTable.ForEmptyHands(lookedAt, facts) : CommandTable.ForHolding(held, lookedAt, facts);

        Assert.Equal((main, other), (rule.Main, rule.Other));
    }

    /// <summary>One rule at every car: the first button opens, tightens and gets in, the second one takes off.</summary>
    [Theory]
    [InlineData(Fact.Installed | Fact.Door, ECommand.OpenClose)]
    [InlineData(Fact.Installed | Fact.Door | Fact.OpenFuelFlap, ECommand.CloseFuelCap)]
    [InlineData(Fact.LooseBolts, ECommand.EnterScrewing)]
    [InlineData(Fact.Installed, ECommand.None)]
    public void NobodyTakesADoorOffByMistake(Fact facts, ECommand first)
    {
        // Near and Fixed are added here, so the rows name only what differs. For an installed door
        // the plain rule is Uninstall, then OpenClose, and KindToCars turns them round. With
        // nothing to open, the first button is left with None and not with Uninstall.
        CommandRule rule = PlayerController.KindToCars(CommandTable.ForEmptyHands(EntityType.CarPart, Fact.Near | Fact.Fixed | facts));

        Assert.Equal((first, ECommand.Uninstall), (rule.Main, rule.Other));
    }

    /// <summary>
    /// The pace is a factor: 1 at a load of 2, 0.8 at 26 and 0.6 at 50. At 90 it is still 0.6, so
    /// more weight slows him no further.
    /// </summary>
    [Fact]
    public void LoadSlowsHimDown() => Assert.Equal([1, 0.8f, 0.6f, 0.6f], new[] { 2f, 26, 50, 90 }.Select(PlayerLegs.PaceWith));
}
