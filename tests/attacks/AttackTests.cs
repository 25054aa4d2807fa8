/*
 * Runs small doses of three trials: damaged saves, interrupted purchases and the load one caller
 * puts on the server. In the first two, null means that no trouble was found.
 */
namespace Kestrum.Tests;

/// <summary>The first few of what <see cref="Program"/> does in great numbers.</summary>
[Collection(TheWorld.Name)]
public sealed class AttackTests
{
    [Fact]
    public void NoDamagedSaveKeepsThePlayerOut()
    {
        using var starts = new DamagedStarts();
        for (int number = 0; number < 24; number++) Assert.Null(starts.Try(number));
    }

    [Fact]
    public void WhateverHappensNoMoneyIsLost()
    {
        using var purchases = new InterruptedPurchases();
        var chance = new Random(1);
        // One folder serves all 12 rounds, so each start finds what the earlier endings left. The
        // seed gives the same waits, from 0 to 59 ms, in each run.
        for (int i = 0; i < 12; i++) Assert.Null(purchases.EndOnce(chance.Next(60)));
    }

    [Fact]
    public async Task OneCallerDoesNotUseUpTheServer()
    {
        using var attack = new ServerAttack();
        await attack.Run(TimeSpan.FromSeconds(2));
        Assert.True(attack is { Memory: < 900, Failed: 0 }, $"{attack.Memory} MB, {attack.Failed} saves of another player failed");
        await attack.MakeAccounts(TimeSpan.FromSeconds(2));
        Assert.InRange(attack.Accounts, 1, 30);
    }
}
