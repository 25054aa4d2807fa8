/*
 * Plays the game through short scripts of waits and cheats and checks what machine, boat, fuel
 * pump, crates and street do for the player. PlayedGame.Do runs a script to its end, and between
 * scripts the tests reach into the running game directly. The save folder belongs to the test and
 * not to the game, so two games opened one after the other stand for two days.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What the places of the yard do for whoever comes there.</summary>
[Collection(TheWorld.Name)]
public sealed class PlacesTests : IDisposable
{
    /// <summary>
    /// A new folder for each test case, shared by the games that the case opens.
    /// </summary>
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void HeddasMachineDoesItsBestBeforeAnybodyIsSentToTellOfIt()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "start quest quest_weather"
            cheat "stand at 862.6 261.5 250"
            wait 0.5
            """);
        AssembledProp machine = Stage.Current.Scenes.FindFirst<AssembledProp>()!;
        // The pieces are put in by hand, and OnAssemblingComplete has to follow once all are
        // there, because the lever is used next.
        foreach (PropPartView piece in machine.Parts) piece.PlayInstallAnimation();
        machine.OnAssemblingComplete();
        game.Do("wait 0.5");
        machine.lever!.Use(GameWorld.Self.player!);
        game.Do("wait 3.6");
        Transform tank = machine.Parts[0].Transform;
        // After 3.6 seconds the tank is above its resting place, so the machine is running, yet
        // the quest is still at its first step.
        Assert.True(tank.Position.Y > machine.Parts[0].installPos!.Position.Y + 0.01f, "it stands still");
        Assert.Equal(0, Quest().currentClusterId);
        game.Do("wait 2");
        // Only two seconds later does the quest go on, and by then the lever is back.
        Assert.Equal(1, Quest().currentClusterId);
        Assert.False(machine.lever.isPulled);

        static QuestSave Quest() => GameWorld.Self.questSystem!.GetQuestSave("quest_weather")!;
    }

    /// <summary>Nobody does a job twice because he was there before it was given.</summary>
    [Fact]
    public void WhatIsDoneBeforeAnybodyAsksForItIsNotUndone()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        PlayerController player = GameWorld.Self.player!;

        // The machine waits for its job.
        AssembledProp machine = Stage.Current.Scenes.FindFirst<AssembledProp>()!;
        player.TryInteractProp(machine);
        game.Do("wait 0.3");
        Assert.False(machine.VirtualCamera.Active);
        game.Do("cheat \"start quest quest_weather\"\nwait 0.5");
        // The same call as before the job was given, but now the camera of the machine comes on.
        player.TryInteractProp(machine);
        game.Do("wait 0.3");
        Assert.True(machine.VirtualCamera.Active);

        // The boat counts as brought.
        Quorv_TruckTrailer boat = GameWorld.Self.trailers[0];
        boat.rigid.Warp(new Vector3(700, 1.6f, 731), Quaternion.Identity);
        game.Do("wait 2\ncheat \"start quest quest_boat\"\nwait 1");
        // Starting the job must leave the boat within 3 units of where it was brought, and the
        // step counts as done without another tow.
        Assert.InRange(Vector3.Distance(boat.Transform.Position, new Vector3(700, 1.6f, 731)), 0, 3);
        Assert.Equal(EQuestStatus.ReadyToSubmit, GameWorld.Self.questSystem!.GetQuestSave("quest_boat")!.status);
    }

    [Theory]
    [InlineData(EQuestStatus.Completed, true)]
    [InlineData(EQuestStatus.PossibleToStart, false)] // she has improved it
    public void HeddasMachineIsStillWholeTheNextDay(EQuestStatus status, bool isWhole)
    {
        // The first game has to be closed before the second opens the same folder. The status is
        // written straight into the save, so the whole story need not be played.
        using (var game = new PlayedGame(folder))
        {
            game.Do("wait 0.5");
            GameWorld.Self.questSystem!.GetQuestSave("quest_weather")!.status = status;
            GameWorld.Self.ds.SaveAll();
        }
        using var nextDay = new PlayedGame(folder);
        nextDay.Do("wait 0.5");
        // The machine's state is rebuilt from the quest's status alone: finished leaves it whole,
        // open to start again leaves it in pieces.
        Assert.Equal(isWhole, Stage.Current.Scenes.FindFirst<AssembledProp>()!.IsFullyAssembled());
    }

    [Fact]
    public void FuelRunsInWhileOneLooksOnAndWhoeverHasItIsAskedForNothingMore()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "finished car Clerk"
            wait 0.5
            cheat "car at 900 491.6 90"
            cheat "stand at 897.5 493.6 150"
            wait 1
            cheat "fuel level 0.2"
            cheat "start quest quest_crates"
            wait 0.5
            """);
        AssemblingScene workshop = GameWorld.Self.assemblingScene!;
        Assert.Equal((false, EStepHint.Open), (workshop.isLedElsewhere, workshop.nextMarker!.hint)); // the crates wait
        FuelStation station = Stage.Current.Scenes.FindFirst<FuelStation>()!;
        CarView car = GameWorld.Self.mainCarView!;
        // The cap is opened before the gun goes into the slot behind it.
        car.Doors.FuelCap!.ForceOpen();
        station.gun.PutIntoSlot(car.Tanks.fuelSlot!);
        game.Do("wait 1");
        Vector3 spout = car.Tanks.tankFuel!.Transform.PointToLocal(station.gun.Object.FindBelow("fuel nozzle.tip")!.Transform.Position);
        // In the tank's own space the tip must be within 0.01 of the middle line and between 0.05
        // and 0.1 below the origin, so it is in the opening and not beside it.
        Assert.InRange(new Vector2(spout.X, spout.Z).Length(), 0, 0.01f);
        Assert.InRange(spout.Y, -0.1f, -0.05f);
        PlayerController player = GameWorld.Self.player!;
        Vector3 filler = car.Transform.PointToLocal(car.Tanks.fuelSlot!.Transform.Position);
        // Steps 1.1 away from the car on whichever side the filler is: at X = -0.8 he stands at
        // -1.9, at 0.8 he stands at 1.9.
        player.SetPoint(car.Transform.PointToWorld(filler with { X = filler.X + MathF.CopySign(1.1f, filler.X), Y = 0 }), car.Transform.Rotation);
        player.StartRoutine(new DemoPerson().Face(car.Tanks.fuelSlot.Transform.Position));
        game.Do("wait 1");
        Assert.Equal((ECommand.None, ECommand.UninstallFuelgun), (player.state.mainCommand, player.state.otherCommand));
        GameWorld.Self.happenings.Tell(What.TalkedTo, station.npc);
        game.Do("wait 2");
        // It began at 0.2, so a level between 0.3 and 0.8 shows that the fuel runs in bit by bit
        // and not at once.
        Assert.InRange(car.Tanks.tankFuel.amount01, 0.3f, 0.8f);
        game.Do("wait 6");
        Assert.Equal(1, car.Tanks.tankFuel.amount01);
        // When the tank is full the gun is back on its hook without the player's help, and the
        // guide has nothing more to ask.
        Assert.Equal((FuelStation.GuideMode.Idle, station.gun.homeSlot), (station.mode, station.gun.currentSlot));
    }

    /// <summary>On the way to a crate he is not told to turn round for another one that he passes.</summary>
    [Fact]
    public void WhoeverStopsBesideACrateIsLedToThatAtTheWheelToo()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "finished car Clerk"
            wait 0.5
            cheat "start quest quest_crates"
            wait 0.5
            """);
        GameWorld world = GameWorld.Self;
        Entity[] crates = [.. world.props.Where(static thing => thing.nameId == "milk_crate").Take(2)];
        StopBeside(crates[0]);
        world.player!.Seat.CommandSitIntoCar();
        game.Do("wait 3");
        // He sits in the car already, and the target has to change to the second crate when he
        // stops there.
        foreach (Entity crate in crates)
        {
            StopBeside(crate);
            game.Do("wait 1");
            Assert.Equal(crate.Transform, world.questSystem!.pathTargetPoint1);
        }

        // Stops the car 12 units from the crate in X. The casts cut the coordinates to whole
        // numbers, so 431.7 becomes 443 with the 12 added.
        void StopBeside(Entity crate) => game.Do($"cheat \"car at {(int)crate.Transform.Position.X + 12} {(int)crate.Transform.Position.Z} 0\"\nwait 0.5");
    }

    [Fact]
    public void NobodyInTheStreetWalksThroughWhatStandsThere()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        List<Passerby> people = [];
        // Passers-by who are not out yet are inactive, and their ways are checked too.
        Stage.Current.Scenes.FindAll(people, includeInactive: true);
        Assert.NotEmpty(people);
        foreach (Passerby one in people) one.Object.Active = false; // or who has set out already would meet himself
        foreach (Passerby one in people)
        {
            Vector3 from = one.Transform.Position;
            foreach (Vector3 to in one.way)
            {
                Vector3 way = to - from;
                // A ball of radius 0.3 at height 0.75 sweeps from 0.45 to 1.05 above the way, so a
                // kerb does not count as a wall.
                bool isWalled = Stage.Current.Physics.SphereCast(from + 0.75f * Vector3.UnitY, 0.3f, Vector3.Normalize(way), way.Length(), new HitFilter(LayerMask.Walkable, WithTriggers: false), out Hit hit);
                Assert.False(isWalled, $"'{one.Object.Name}' walks into '{hit.Collider?.Object.Name}' at {hit.Point}");
                // The next stretch begins where this one ends. The first began where the person
                // stands.
                from = to;
            }
        }
    }
}
