/*
 * Checks the order in which TipsRead gives out tips, within a round and from one round to the
 * next, and what it does with an empty list or a single tip.
 */
namespace Kestrum.Tests;

public sealed class TipsReadTests
{
    static readonly string[] all = ["balance", "look", "bolts", "keys"];

    [Fact]
    public void EachTipComesOnceBeforeAnyComesAgain()
    {
        var read = new TipsRead();
        string? last = null;
        for (int round = 0; round < 30; round++)
        {
            var tips = new List<string?>();
            for (int i = 0; i < all.Length; i++) tips.Add(read.Next(all));
            // Both sides are sorted: within a round any order will do.
            Assert.Equal(all.Order(), tips.Order());
            Assert.NotEqual(last, tips[0]);
            last = tips[^1];
        }
    }

    [Fact]
    public void OneTipIsBetterThanNone()
    {
        var read = new TipsRead();
        Assert.Null(read.Next([]));
        for (int i = 0; i < 3; i++) Assert.Equal("look", read.Next(["look"]));
    }
}
