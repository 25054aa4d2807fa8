/*
 * Builds shapes from MBData and measures what comes out: PrismBuilder.Build turns corners, height
 * and the settings of single faces into Vertices, Triangles, Parts and Frames, which the tests
 * check as plain geometry. Build has to run before those lists or FaceAt are read. The same data
 * also goes through ShapeText and ShapeFile, to text and back, and into a CustomMeshBuilder that
 * turns a scene object. The two outlines are shared between test cases and only copied from.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class ShapeTests
{
    /// <summary>
    /// With X to the right and Y up the corners run clockwise; an outline that runs the other way
    /// is refused as EShapeFault.Backwards.
    /// </summary>
    static readonly Vector2[] square = [new(-1, 1), new(1, 1), new(1, -1), new(-1, -1)];
    static readonly Vector2[] angle = [new(-1, 1), new(0, 1), new(0, 0), new(1, 0), new(1, -1), new(-1, -1)];

    /// <summary>
    /// The volumes follow from geometry. The plain square is 2 x 2 x 2 = 8. With its top at half
    /// scale it is 2 / 3 * (4 + 1 + 2) = 4.667. A wall leaning out by 30 degrees adds a wedge of 2
    /// * tan 30 = 1.155 at the top, so 8 + 2.31 = 10.31. The angle covers 3 of the 4 squares, times
    /// 2 is 6.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 0, 8)]
    [InlineData(0, 0.5f, 0, 0, 4.667f)] // a cut pyramid
    [InlineData(0, 1, 30, 0, 10.31f)]   // one wall leans out
    [InlineData(0, 1, 0, 1, 9.05f)]     // one wall bows out
    [InlineData(1, 1, 0, 0, 6)]         // an inner corner
    public void AShapeIsClosedAndFacesOutward(int outline, float topScale, float tilt, float curvature, float volume)
    {
        var data = new MBData { corners = [.. outline == 0 ? square : angle], height = 2 };
        data.Face(MBData.Top).scale = topScale;
        data.Face(MBData.FirstWall).tilt = tilt;
        data.Face(MBData.FirstWall).curvature = curvature;
        var builder = new PrismBuilder();
        Assert.Equal(EShapeFault.None, builder.Build(data));

        float sum = 0;
        var ways = new Dictionary<((int, int, int), (int, int, int)), int>();
        for (int i = 0; i < builder.Triangles.Count; i += 3)
        {
            MeshVertex[] corners = [.. builder.Triangles.Skip(i).Take(3).Select(corner => builder.Vertices[corner])];
            (Vector3 a, Vector3 b, Vector3 c) = (corners[0].Position, corners[1].Position, corners[2].Position);
            // Adds the signed volume of the tetrahedron between the triangle and the origin; the
            // sum is the volume of the body, and positive only if the triangles wind outward.
            sum += Vector3.Dot(a, Vector3.Cross(b, c)) / 6;
            Assert.All(corners, corner => Assert.True(Vector3.Dot(corner.Normal, Vector3.Cross(b - a, c - a)) > 0));
            foreach ((Vector3 from, Vector3 to) in new[] { (a, b), (b, c), (c, a) })
            {
                // An edge counts +1 in its own direction and -1 in the other, so a neighbor that
                // runs along it the opposite way brings both back to 0. A hole or a flipped
                // triangle leaves a remainder.
                ways[(Key(from), Key(to))] = ways.GetValueOrDefault((Key(from), Key(to))) + 1;
                ways[(Key(to), Key(from))] = ways.GetValueOrDefault((Key(to), Key(from))) - 1;
            }
        }
        Assert.Equal(volume, sum, 0.05f);
        Assert.All(ways.Values, way => Assert.Equal(0, way)); // each edge has a neighbor
        Assert.Equal(data.FaceCount, builder.Frames.Count);

        // Rounds to thousandths, so that vertices which share a place but not a normal count as
        // one corner.
        static (int, int, int) Key(Vector3 place) => ((int)MathF.Round(place.X * 1000), (int)MathF.Round(place.Y * 1000), (int)MathF.Round(place.Z * 1000));
    }

    [Fact]
    public void ATrimBandRunsRoundTheRimAndCountsAsItsFace()
    {
        var data = new MBData { corners = MBData.Regular(6, 1), height = 1 };
        data.height = 2;
        data.Face(MBData.Top).ribbon = new RibbonData { depth = 0.2f, thickness = 0.3f };
        var builder = new PrismBuilder();
        builder.Build(data);
        MeshPart band = builder.Parts[^1];
        Bounds bounds = default;
        foreach (int corner in builder.Triangles.Skip(band.First).Take(band.Count)) bounds = bounds.With(new Bounds(builder.Vertices[corner].Position, builder.Vertices[corner].Position));
        // The flat side of a hexagon of radius 1 lies at cos 30 = 0.866, and the band's depth of
        // 0.2 moves it out to 1.066. The height stays 2, so the band does not rise above the rim.
        Assert.Equal((2, MathF.Cos(MathF.PI / 6) + 0.2f), (bounds.Max.Y, bounds.Max.Z), Near);

        Assert.Equal(MBData.Top, builder.FaceAt(new Vector3(0, 1.85f, 5), -Vector3.UnitZ)); // on the band
        Assert.Equal(MBData.FirstWall + 5, builder.FaceAt(new Vector3(0, 1, 5), -Vector3.UnitZ));
        Assert.Equal(MBData.Bottom, builder.FaceAt(new Vector3(0, -5, 0), Vector3.UnitY));
        Assert.Equal(-1, builder.FaceAt(new Vector3(3, 0, 5), -Vector3.UnitZ));

        static bool Near((float, float) a, (float, float) b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 0.001f;
    }

    [Theory]
    [InlineData(EShapeFault.FewCorners, 1, "0 0, 0 1")]
    [InlineData(EShapeFault.DoubleCorner, 1, "0 0, 0 1, 1 1, 1 1")]
    [InlineData(EShapeFault.Crossing, 1, "0 0, 1 1, 1 0, 0 1")]
    [InlineData(EShapeFault.Crossing, 1, "0 0, 0 2, 0 1, 1 1")] // back on its own line
    [InlineData(EShapeFault.Backwards, 1, "0 0, 1 0, 1 1")]
    [InlineData(EShapeFault.Flat, 0, "0 0, 0 1, 1 1")]
    [InlineData(EShapeFault.Flat, float.NaN, "0 0, 0 1, 1 1")]
    [InlineData(EShapeFault.Lean, 5, "0 0, 0 1, 1 1")] // the walls would run through each other before they reach the top
    public void WhatCannotBeBuiltSaysWhyAndChangesNothing(EShapeFault fault, float height, string places)
    {
        var builder = new PrismBuilder();
        // A good build comes first, so that the lists hold something that a refused one could
        // spoil.
        builder.Build(new MBData { corners = MBData.Regular(4, 1) });
        int before = builder.Triangles.Count;
        // Reads one digit on each side of the blank: "0 1" becomes (0, 1). Longer or negative
        // numbers do not work here.
        var data = new MBData { corners = [.. places.Split(", ").Select(place => new Vector2(place[0] - '0', place[2] - '0'))], height = height };
        // The wall leans in by as much as it rises: 5 at height 5, while the triangle is only 1
        // wide. The other rows have to report their own fault in spite of this tilt.
        data.Face(MBData.FirstWall).tilt = -45;
        // A tuple is evaluated from left to right, so Build has run by the time the triangles are
        // counted.
        Assert.Equal((fault, before), (builder.Build(data), builder.Triangles.Count));
    }

    [Fact]
    public void WhatWasSavedIsReadAgainAndABrokenFileSaysWhere()
    {
        var data = new MBData { corners = [.. square], height = 2.5f, attachments = [new MBAttachmentData { id = "roof", localPosition = new Vector3(0.1f, 0, 0), size = 2 }] };
        data.Face(MBData.Top).ribbon = new RibbonData { depth = 0.2f };
        data.Face(MBData.FirstWall + 1).look = new MBColorData { color = new Color(1, 0, 0.2f), texture = "bricks" };
        using var folder = new ContentFolder(("shapes/kiosk.jsonc", ShapeText.Of(data)), ("shapes/broken.jsonc", "{\n  \"CustomMeshBuilder\": { \"currentData\": { \"heigth\": 2 } } }"), ("shapes/none.jsonc", "{}"));
        var content = new Content(folder.Folder, typeof(CustomMeshBuilder).Assembly);

        MBData read = ShapeFile.Read(content, "kiosk", out _)!;
        // Comparing the texts covers whatever ShapeText writes, without a comparison of MBData
        // itself.
        Assert.Equal(ShapeText.Of(data), ShapeText.Of(read));
        Assert.Equal((2.5f, "bricks", new Vector3(0.1f, 0, 0)), (read.height, read.faces[3].look!.texture, read.attachments[0].localPosition));

        Assert.Null(ShapeFile.Read(content, "broken", out string trouble));
        Assert.Contains("broken.jsonc:2", trouble);
        Assert.Null(ShapeFile.Read(content, "none", out trouble));
        Assert.Equal("shape_none_in_it", trouble);
        Assert.Equal([true, false, false], new[] { "kiosk_2", "../kiosk", "" }.Select(ShapeFile.IsName));
    }

    [Fact]
    public void AShapeTurnsFromWhereTheSceneHasPutIt()
    {
        using var test = new TestStage(GameContent.Shared);
        SceneObject thing = test.Add("kiosk");
        thing.Transform.LocalAngles = new Vector3(0, 60, 0);
        var shape = thing.Add<CustomMeshBuilder>();
        shape.currentData.corners = MBData.Regular(4, 1);
        shape.RotY(270);
        shape.RotY(180);
        // The turns add up and whole circles drop out: 270 + 180 = 450, which leaves 90.
        Assert.Equal(90, shape.currentData.angles.Y);
        shape.RotX(-450); // the sign stays
        Assert.Equal(-90, shape.currentData.angles.X);
        // With X back at 0 only the turn about Y is left: the scene's 60 and the shape's 90 make
        // 150.
        shape.SetAngleX(0);
        Assert.Equal(150, thing.Transform.LocalAngles.Y, 0.01f);
    }
}
