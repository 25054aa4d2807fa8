/*
 * Checks that a pool hands a returned cell out again, switched on, but never to two users at once,
 * even if it was returned twice.
 */
namespace Kestrum.Tests;

public class PoolTests
{
    [Fact]
    public void CellsAreUsedAgainAndNeverTwiceAtOnce()
    {
        using var folder = new ContentFolder(("cell.jsonc", """{ "PooledCell": {} }"""));
        using var test = new TestStage(folder.Open());
        var pool = new Pool("cells", 2, test.Stage.Content.Template("cell"), test.Add("list"));

        IPoolItem first = pool.GetOne(), second = pool.GetOne();
        pool.Return(first);
        pool.Return(first); // a list that hid it, and then closed
        IPoolItem again = pool.GetOne(), other = pool.GetOne();

        Assert.Same(first, again);
        Assert.NotSame(again, other);
        Assert.True(((PooledCell)again).Object.Active);
        Assert.Equal("cells", second.PoolId);
    }
}

/// <summary>
/// The template text above names this type, so the two must be renamed together.
/// </summary>
public sealed class PooledCell : BasicUICell;
