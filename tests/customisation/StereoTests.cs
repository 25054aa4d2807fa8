/*
 * Tests three separate things that share no state: the wire puzzle with its limit of mistakes, the
 * choice of the next tune in the radio, and the cutting of a glass pane into pieces. The first two
 * drive a small board or database built in the test. The last compares surfaces, which AreaOf adds
 * up triangle by triangle.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class StereoTests
{
    [Theory]
    [InlineData(0, true, false)]
    [InlineData(2, true, false)] // two sparks are forgiven
    [InlineData(3, false, true)] // three are not, however good the rest is
    public void WiresAreRightOrEndInSparks(int mistakes, bool isWon, bool isLost)
    {
        var board = new WireBoard(6, maxErrors: 3, new Random(7));
        WireEnd[] left = Ends(false), right = Ends(true);
        // An end joined to itself is no mistake: if it counted, the row with two sparks would
        // reach maxErrors of 3 and be lost.
        Assert.Equal(EWireResult.Nothing, board.Join(left[0], left[0]));
        // The same wrong pair is joined each time, so a repeated mistake has to count again.
        for (int i = 0; i < mistakes; i++) Assert.Equal(EWireResult.Wrong, board.Join(left[0], right.First(end => board.PairOf(end) != board.PairOf(left[0]))));
        foreach (WireEnd end in left) board.Join(end, right.First(other => board.PairOf(other) == board.PairOf(end)));

        Assert.Equal((isWon, isLost), (board.IsWon, board.IsLost));

        static WireEnd[] Ends(bool isRight) => [.. Enumerable.Range(0, 6).Select(row => new WireEnd(isRight, row))];
    }

    [Fact]
    public void TheRadioGoesOnlyThroughWhatThePlayerHas()
    {
        var db = new CarMusicDB { configs = [Tune("first", true), Tune("lost record", false), Tune("found record", false)] };
        var saves = new CarMusicSaves();
        saves.GetOrMake("found record").found = true;

        // The steps go round the list and pass over "lost record", which is neither free nor
        // found: 0 forwards gives 2, 2 forwards gives 0, and 0 backwards gives 2.
        Assert.Equal("found record", db.Beside(db.configs[0], 1, saves)!.uid);
        Assert.Equal("first", db.Beside(db.configs[2], 1, saves)!.uid);
        Assert.Equal("found record", db.Beside(db.configs[0], -1, saves)!.uid);

        static CarMusicConfig Tune(string uid, bool isFree) => new() { uid = uid, availableOnStart = isFree, clip = SoundClip.OpenTune(Path.Combine(Kestrum.ContentFolder.Find(), "sounds/effects/click.ogg")) };
    }

    /// <summary>Nothing of a pane is lost, and nothing is there twice.</summary>
    [Fact]
    public void ThePiecesOfAPaneMakeUpTheWhole()
    {
        Vector3[] corners = [new(-0.4f, 0, 0.1f), new(0.5f, 0, 0.1f), new(0.3f, 0.4f, 0), new(-0.2f, 0.4f, 0)];
        var glass = new MeshSlot("glass", new Material());
        var mesh = new Mesh([.. corners.Select(corner => new MeshVertex(corner, Vector3.UnitZ))], [0, 1, 2, 0, 2, 3], [new MeshPart(0, 0, 6)], [glass]);

        (Vector3 Place, Mesh Shape)[] pieces = [.. new Pane(mesh, "glass").Cut(18)];

        Assert.InRange(pieces.Length, 12, 18);
        Assert.Equal(AreaOf(mesh), pieces.Sum(piece => AreaOf(piece.Shape)) / 2, 1e-4f); // they have two sides
    }

    static float AreaOf(Mesh mesh)
    {
        float area = 0;
        for (int i = 0; i < mesh.Triangles.Length; i += 3)
        {
            Vector3 a = At(i);
            // The cross product of two sides is as long as the parallelogram they span, so half of
            // it is the triangle.
            area += Vector3.Cross(At(i + 1) - a, At(i + 2) - a).Length() / 2;
        }
        return area;

        Vector3 At(int i) => mesh.Vertices[mesh.Triangles[i]].Position;
    }
}
