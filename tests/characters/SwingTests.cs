/*
 * Checks when the next bolt counts as in time and how a run of such bolts shortens the work, with
 * each run built on a fresh Swing by the local Tighten, which calls Begin before its turns.
 */
namespace Kestrum.Tests;

/// <summary>The rhythm of a wrench, bolt by bolt.</summary>
public sealed class SwingTests
{
    [Theory]
    [InlineData(0, 0.6f, true)]
    [InlineData(-0.1f, 0.6f, true)]
    [InlineData(0.15f, 0.6f, true)]
    [InlineData(-0.4f, 0.6f, false)] // he hurries
    [InlineData(0.5f, 0.6f, false)]
    [InlineData(-0.15f, 0.3f, false)] // half of a quick turn is no moment
    public void ThereIsAMomentForTheNextBolt(float sinceRound, float turn, bool isInTime) => Assert.Equal(isInTime, Swing.IsInTime(sinceRound, turn));

    [Fact]
    public void WhoKeepsTheSwingIsQuickerAndDoesItInOneGo()
    {
        // Both runs miss once: kept at its first bolt, which does no harm, and lost at its third,
        // which costs it the one go.
        Swing kept = Tighten(false, true, true, true), lost = Tighten(true, true, false, true);
        Assert.True(kept.IsInOneGo);
        Assert.False(lost.IsInOneGo);
        Assert.True(kept.ShareOfTime < lost.ShareOfTime && lost.ShareOfTime < 1);
        Assert.False(Tighten(false).IsInOneGo);

        static Swing Tighten(params bool[] bolts)
        {
            var swing = new Swing();
            swing.Begin();
            foreach (bool isInTime in bolts) swing.Turn(isInTime);
            return swing;
        }
    }
}
