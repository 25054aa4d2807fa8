/*
 * Simplifies meshes and checks that triangles go while what one would notice stays: the curve of a
 * ball, the windows of a wall, the glasses on a face, the run of a picture, the letters and trim
 * of a car. The tests hand a mesh and one or more errors to Simplifier.Simplify and look at the
 * shapes that come back, some of them through Of, which joins a shape with its source mesh. Ball
 * supplies the closed body for several of them. Two further tests cover the file that ShapeStore
 * keeps and the levels of a mesh that was bent.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SimplifierTests
{
    [Fact]
    public void AShapeLosesTrianglesButNotItsForm()
    {
        Mesh ball = Ball(rows: 24);
        // One call with three errors gives three shapes, finest first, in the order of the errors.
        Mesh[] simpler = [.. Simplifier.Simplify(ball, 0.005f, 0.02f, 0.06f).Select(shape => shape.Of(ball))];

        int last = ball.Triangles.Length;
        // Each shape is paired with how far the middle of a triangle may sink below the unit
        // sphere, three to four times its error.
        foreach ((Mesh mesh, float stray) in simpler.Zip([0.02f, 0.06f, 0.18f]))
        {
            // Each level must lose at least three tenths of the level before. The ball has 2208
            // triangles, so the first may keep 1545 at most.
            Assert.InRange(mesh.Triangles.Length, 12, last * 0.7f);
            last = mesh.Triangles.Length;
            for (int i = 0; i < mesh.Triangles.Length; i += 3)
            {
                Vector3 a = At(i), b = At(i + 1), c = At(i + 2);
                // A flat triangle with its corners on the sphere has its middle inside it, so the
                // upper bound leaves room for rounding only.
                Assert.InRange(((a + b + c) / 3).Length(), 1 - stray, 1.001f);
                // The normal is compared with the direction from the centre. Outside supplies the
                // sign that the winding of the untouched ball gives, so the check does not depend
                // on which winding counts as the front.
                Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), a + b + c) * Outside(ball) > 0); // no triangle shows its back
            }
            Vector3 At(int corner) => mesh.Vertices[mesh.Triangles[corner]].Position;
        }
    }

    [Fact]
    public void AWallKeepsItsWindowsAndWhatIsBetweenThem()
    {
        // These lines cut the wall into five columns and three rows. Two fields of the middle row
        // stay open: windows 6 m wide and 1.15 m high, with a pier of 0.9 m between them.
        float[] xs = [0, 2, 8, 8.9f, 14.9f, 17], ys = [1.25f, 2, 3.15f, 4.7f]; // metres
        List<MeshVertex> corners = [];
        List<int> triangles = [];
        float surface = 0;
        for (int x = 0; x < xs.Length - 1; x++)
            for (int y = 0; y < ys.Length - 1; y++)
            {
                if (y == 1 && (x is 1 or 3)) continue;
                int first = corners.Count;
                // Each field has four corners of its own, so neighbours touch in place but share
                // no vertex.
                foreach ((int right, int up) in ((int, int)[])[(0, 0), (0, 1), (1, 1), (1, 0)]) corners.Add(new MeshVertex(new Vector3(xs[x + right], ys[y + up], 0), Vector3.UnitZ));
                triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
                surface += (xs[x + 1] - xs[x]) * (ys[y + 1] - ys[y]);
            }
        Mesh wall = new([.. corners], [.. triangles], [new MeshPart(0, 0, triangles.Count)], [new MeshSlot("boards", new Material())]);

        Mesh simpler = Simplifier.Simplify(wall, 0.3f)[0].Of(wall);

        float left = 0;
        for (int i = 0; i < simpler.Triangles.Length; i += 3) left += Vector3.Cross(At(i + 1) - At(i), At(i + 2) - At(i)).Length() / 2;
        // The wall has 44.85 square metres and each window 6.9. Closing one would add some 15
        // percent and losing the pier's middle about 2, so one percent of play tells both.
        Assert.InRange(left, surface * 0.99f, surface * 1.01f);

        Vector3 At(int corner) => simpler.Vertices[simpler.Triangles[corner]].Position;
    }

    /// <summary>Without glasses and moustache he is somebody else.</summary>
    [Fact]
    public void AFaceKeepsWhatOneKnowsItBy()
    {
        Mesh tibor = GameContent.Shared.Template("models/person_tibor.low").Root.GetInTree<MeshView>(includeInactive: true)!.Mesh!;

        Mesh simpler = Simplifier.Simplify(tibor, 0.011f)[0].Of(tibor);

        // The lower bound keeps an empty or nearly empty head from passing.
        Assert.InRange(simpler.Triangles.Length, 60, tibor.Triangles.Length / 2);
        Assert.True(WidthOf("glasses", 1.60f, 1.67f) > 0.14f);
        Assert.True(WidthOf("hair", 1.54f, 1.59f) > 0.05f);

        float WidthOf(string slot, float from, float to)
        {
            // A part is a range in the list of triangle corners, and its slot gives the name. Only
            // corners within the band of heights and in front of z = 0.1 count, so hair at the
            // back of the head adds nothing.
            float[] sides = [.. simpler.Parts.Where(part => simpler.Slots[part.Slot].Name == slot).SelectMany(part => simpler.Triangles.Slice(part.First, part.Count).ToArray())
                .Select(corner => simpler.Vertices[corner].Position).Where(place => place.Y > from && place.Y < to && place.Z > 0.1f).Select(static place => place.X)];
            // A slot that has vanished has width 0 and fails the check instead of throwing in Max.
            return sides.Length == 0 ? 0 : sides.Max() - sides.Min();
        }
    }

    /// <summary>Its ledge wears the same picture a little further on.</summary>
    [Fact]
    public void APictureRunsOnOverAWallBelowItsLedge()
    {
        const int Length = 12, Height = 4, Repeats = 3;
        List<MeshVertex> corners = [];
        List<int> triangles = [];
        for (int x = 0; x < Length; x++)
            for (int y = 0; y <= Height; y++)
            {
                int first = corners.Count;
                // Rows below Height stand upright, and the last one lies flat as the ledge. Both
                // meet at the upper edge with different texture places: at x = 5 the wall has (15,
                // 12) and the ledge (12, 12). Joining these corners would pull the picture askew.
                foreach ((int right, int up) in ((int, int)[])[(0, 0), (0, 1), (1, 1), (1, 0)])
                    corners.Add(y < Height ? new MeshVertex(new Vector3(x + right, y + up, 0), Vector3.UnitZ, new Vector2(x + right, y + up) * Repeats) : new MeshVertex(new Vector3(x + right, Height, up), Vector3.UnitY, new Vector2(x + right - 1, Height) * Repeats));
                triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        Mesh wall = new([.. corners], [.. triangles], [new MeshPart(0, 0, triangles.Count)], [new MeshSlot("plaster", new Material())]);

        Mesh simpler = Simplifier.Simplify(wall, 0.02f)[0].Of(wall);

        Assert.InRange(simpler.Triangles.Length, 6, wall.Triangles.Length / 2);
        for (int i = 0; i < simpler.Triangles.Length; i += 3)
        {
            MeshVertex[] triangle = [.. Enumerable.Range(i, 3).Select(corner => simpler.Vertices[simpler.Triangles[corner]])];
            // A triangle of the ledge has a corner at z = 1, so this picks those of the wall.
            // Their texture places must match exactly, without tolerance.
            if (triangle.All(static corner => corner.Position.Z == 0))
                Assert.All(triangle, static corner => Assert.Equal(new Vector2(corner.Position.X, corner.Position.Y) * Repeats, corner.TexturePlace));
        }
    }

    [Fact]
    public void AModelMayHaveTrianglesWithoutSurface()
    {
        Mesh ball = Ball(rows: 12);
        // Each triangle returns with its first corner used twice, which leaves it no surface and
        // doubles the number of triangles.
        int[] flat = [.. Enumerable.Range(0, ball.Triangles.Length / 3).SelectMany(i => (int[])[ball.Triangles[i * 3], ball.Triangles[i * 3], ball.Triangles[i * 3 + 1]])];
        int[] all = [.. ball.Triangles, .. flat];

        SimplerShape simpler = Simplifier.Simplify(new Mesh(ball.Vertices.ToArray(), all, [new MeshPart(0, 0, all.Length)], []), 0.05f)[0];

        // The bound counts the solid triangles alone, so dropping just the flat ones is not
        // enough.
        Assert.InRange(simpler.Triangles.Length, 12, ball.Triangles.Length - 1);
    }

    [Theory]
    [InlineData(1, 0.002f, true)]   // a car's name stays as it is while one can read it
    [InlineData(1, 0.004f, false)]  // and then vanishes
    [InlineData(0, 0.004f, false)]  // nobody reads what lies on a shelf
    public void LettersOnVarnishAreWholeOrNotThere(float clearCoat, float error, bool isWhole)
    {
        Mesh body = Ball(rows: 12), letter = Ball(rows: 8);
        // The letter is a ball of radius 0.012 that floats 0.1 off the body, so the two share no
        // corners. Its triangles are moved on by the number of body vertices below, since both
        // live in one list.
        MeshVertex[] corners = [.. body.Vertices, .. letter.Vertices.ToArray().Select(static corner => new MeshVertex(corner.Position * 0.012f + new Vector3(0, 0, 1.1f), corner.Normal))];
        int first = body.Triangles.Length, count = letter.Triangles.Length;
        int[] triangles = [.. body.Triangles, .. letter.Triangles.ToArray().Select(corner => corner + body.Vertices.Length)];
        Mesh car = new(corners, triangles, [new MeshPart(0, 0, first), new MeshPart(1, first, count)],
            [new MeshSlot("paint", new Material { ClearCoat = clearCoat }), new MeshSlot("chrome", new Material { Metal = 1 })]);

        // The cast makes a missing part null, which the check then counts as 0 triangles.
        MeshPart? left = Simplifier.Simplify(car, error)[0].Parts.Where(static part => part.Slot == 1).Select(static part => (MeshPart?)part).FirstOrDefault();

        // A letter with some of its triangles gone fails in each case: it has all of them or none.
        Assert.Equal(isWhole ? count : 0, left?.Count ?? 0);
    }

    [Theory]
    [InlineData(0.001f, true)]
    [InlineData(0.002f, false)] // thinner than a pixel it would be a dotted line
    public void ACarWearsItsTrimWhileItIsWideEnough(float error, bool isThere)
    {
        Mesh body = Ball(rows: 12);
        MeshVertex Corner(float x, float y) => new(new Vector3(x, y, 1.1f), Vector3.UnitZ);
        // The trim is a strip 1 long and 0.003 wide, made of two triangles.
        MeshVertex[] corners = [.. body.Vertices, Corner(0, 0), Corner(0, 0.003f), Corner(1, 0.003f), Corner(1, 0)];
        int first = body.Triangles.Length, corner = body.Vertices.Length;
        Mesh car = new(corners, [.. body.Triangles, corner, corner + 1, corner + 2, corner, corner + 2, corner + 3], [new MeshPart(0, 0, first), new MeshPart(1, first, 6)],
            [new MeshSlot("paint", new Material { ClearCoat = 1 }), new MeshSlot("chrome", new Material())]);

        Assert.Equal(isThere, Simplifier.Simplify(car, error)[0].Parts.Any(static part => part.Slot == 1));
    }

    [Fact]
    public void AShapeIsSimplifiedOnceAndAnewWhenItsFileIsBroken()
    {
        Mesh ball = Ball(rows: 14);
        string file = ShapeStore.FileOf(ball, [0.05f]);
        int[] expected = Simplifier.Simplify(ball, 0.05f)[0].Triangles;
        // An earlier run may have left the file, and then the first call would only read it.
        File.Delete(file);

        Assert.Equal(expected, ShapeStore.Simplify(ball, [0.05f])[0].Triangles);
        DateTime made = File.GetLastWriteTimeUtc(file);
        Assert.Equal(expected, ShapeStore.Simplify(ball, [0.05f])[0].Triangles);
        // An unchanged time of writing shows that the second call did not make the file anew.
        Assert.Equal(made, File.GetLastWriteTimeUtc(file));

        // Cut to its first 40 bytes the file still exists but is not whole, and the result must be
        // the same as before.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..40]);
        Assert.Equal(expected, ShapeStore.Simplify(ball, [0.05f])[0].Triangles);
    }

    [Fact]
    public void WhatIsDentedStaysSoFromAfar()
    {
        Mesh ball = Ball(rows: 24);
        var bent = new BentMesh(ball);
        var all = new Bounds(-Vector3.One, Vector3.One);
        for (int hit = 0; hit < 2; hit++) Assert.True(bent.Bend(new Push(), all, all, most: 0, longestEdge: 0.05f));

        foreach (float error in (ReadOnlySpan<float>)[0.01f, 0.03f, 0.2f])
        {
            Mesh simpler = bent.Mesh.Levels.For(error);
            Assert.InRange(simpler.Triangles.Length, 12, bent.Mesh.Triangles.Length * 0.9f);
            // The untouched ball reaches x = 1, so a level built from the old form would fail
            // here.
            Assert.InRange(simpler.Bounds.Max.X, 0.45f, 0.8001f); // twice pushed in by a tenth
        }
    }

    readonly struct Push : IBend
    {
        public bool Scratches => true;
        /// <summary>
        /// Pushes corners beyond x = 0.5 in by 0.1, but not past 0.5. The outermost goes from 1 to
        /// 0.9 and then to 0.8, 0.55 stops at 0.5, and 0.3 stays where it is.
        /// </summary>
        public Vector3 Move(Vector3 corner) => corner with { X = MathF.Min(corner.X, MathF.Max(corner.X - 0.1f, 0.5f)) };
    }

    /// <summary>
    /// Gives 1 when the first triangle's normal points away from the origin, -1 when it points
    /// inward. It needs a mesh around the origin whose first triangle has a surface.
    /// </summary>
    static float Outside(Mesh mesh)
    {
        Vector3 a = mesh.Vertices[mesh.Triangles[0]].Position, b = mesh.Vertices[mesh.Triangles[1]].Position, c = mesh.Vertices[mesh.Triangles[2]].Position;
        return MathF.Sign(Vector3.Dot(Vector3.Cross(b - a, c - a), a + b + c));
    }

    /// <summary>
    /// A unit sphere of rings with twice as many columns as rows. Rings 0 and rows lie wholly on
    /// the poles, so many vertices share one place there.
    /// </summary>
    static Mesh Ball(int rows)
    {
        List<MeshVertex> vertices = [];
        List<int> triangles = [];
        for (int row = 0; row <= rows; row++)
            for (int column = 0; column < rows * 2; column++)
            {
                (float up, float along) = MathF.SinCos(MathF.PI * row / rows);
                (float x, float z) = MathF.SinCos(MathF.PI * column / rows);
                // Rounding gives corners that belong together exactly the same place, as at the
                // poles, where the sine of pi is not quite 0.
                Vector3 place = new(MathF.Round(x * up, 5), MathF.Round(along, 5), MathF.Round(z * up, 5));
                vertices.Add(new MeshVertex(place, place));
            }
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < rows * 2; column++)
            {
                // The remainder closes the ring: the last column is joined to column 0.
                int a = row * rows * 2 + column, b = row * rows * 2 + (column + 1) % (rows * 2), c = a + rows * 2, d = b + rows * 2;
                // At a pole one half of each square would have no surface and is left out. With 12
                // rows that leaves 528 triangles.
                if (row > 0) triangles.AddRange([a, c, b]);
                if (row < rows - 1) triangles.AddRange([b, c, d]);
            }
        return new Mesh([.. vertices], [.. triangles], [new MeshPart(0, 0, triangles.Count)], []);
    }
}
