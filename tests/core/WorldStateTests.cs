/*
 * Checks that what somebody does lies over the opened place, and that letting go, even from below,
 * ends only his own part.
 */
namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class WorldStateTests
{
    [Fact]
    public void WhatSomebodyDoesMeanwhileEndsWithHimAndThePlaceIsWhatItWas()
    {
        (object canister, object settings) = (new(), new());
        WorldState.Open(EGameMode.RepairOrder);
        WorldState.Do(canister, EGameMode.Pouring);
        WorldState.Do(settings, EGameMode.Settings);
        Assert.True(WorldState.WorksForCustomer);

        WorldState.LetGo(canister); // while the settings lie over it
        Assert.Equal(EGameMode.Settings, WorldState.GameMode);
        WorldState.LetGo(settings);
        Assert.Equal(EGameMode.RepairOrder, WorldState.GameMode);
        // The mode is static, so the default is put back for later tests.
        WorldState.Open(default);
    }
}
