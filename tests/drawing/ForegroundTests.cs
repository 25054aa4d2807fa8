using System.Numerics;
using System.Runtime.Intrinsics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class ForegroundTests
{
    const float Near = 0.1f, Far = 1000;

    /// <summary>A wall fills the right half of the picture, ten metres ahead.</summary>
    [Theory]
    [InlineData(5, 0, 20, 1, true)]       // behind the wall
    [InlineData(5, 0, 8, 1, false)]       // in front of it
    [InlineData(5, 0, 10, 0, false)]      // the wall's own paint
    [InlineData(-5, 0, 20, 1, false)]     // beside it
    [InlineData(1, 0, 20, 1.5f, false)]   // looks out at its edge
    [InlineData(30, 0, 20, 4, false)]     // reaches past the edge of the picture
    [InlineData(0, 0, 0, 40, false)]      // the eye is in it
    public void AWallHidesWhatLiesWhollyBehindIt(float x, float y, float z, float size, bool isHidden)
    {
        Foreground foreground = AtWall(new Vector3(700, 5, -300));
        var half = new Vector3(size, size, size) / 2;

        Assert.Equal(isHidden, foreground.Hides(new Bounds(-half, half), Matrix4x4.CreateTranslation(700 + x, 5 + y, -300 + z)));
    }

    [Theory]
    [InlineData(2, 0, 1, true)]
    [InlineData(2, 0, 10, false)] // frames that nobody drew lie between
    [InlineData(20, 0, 1, false)]
    [InlineData(2, 30, 1, false)] // a film cuts to the other side of a car
    [InlineData(0.2f, 30, 1, true)]
    public void ItCountsForTheNextPictureFromNearby(float metres, float turn, int frames, bool counts)
    {
        (float sin, float cos) = MathF.SinCos(turn * MathF.PI / 180);
        ViewPoint from = ViewPoint.Along(new Vector3(metres, 0, 0), new Vector3(cos, 0, -sin), Vector3.UnitY, new Vector3(sin, 0, cos), ViewPoint.Perspective(90, 16 / 9f, Near, Far));
        Assert.Equal(counts, AtWall(Vector3.Zero).SeenFrom(from, frames, lastPicture: 0) != null);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(0.3f, false)] // from here it may look out
    public void NearAnEdgeItHidesThingsOnlyFromAnEyeThatRests(float metres, bool isHidden)
    {
        Foreground foreground = AtWall(Vector3.Zero).SeenFrom(From(new Vector3(0, metres, 0)), now: 1, lastPicture: 0)!;

        Assert.Equal(isHidden, foreground.Hides(new Bounds(new Vector3(-0.1f), new Vector3(0.1f)), Matrix4x4.CreateTranslation(0.3f, 0, 20)));
    }

    [Fact]
    public void OfALongThingOnlyWhatItHidesIsLeftOut()
    {
        Foreground foreground = AtWall(Vector3.Zero).SeenFrom(From(Vector3.Zero), now: 1, lastPicture: 0)!;
        MeshView row = MeshFacetsTests.Row(64, Vector3.One);
        row.Transform.Position = new Vector3(-64, 0, 200);
        row.Follow(0);
        var kept = new int[row.Mesh!.Triangles.Length + 1];

        int seen = row.Mesh.Facets.Seen(new MeshPart(0, 0, row.Mesh.Triangles.Length), new FacetEye(row, null, true, null, foreground), 0, kept);

        // One that begins right behind the wall's edge may look out.
        Assert.Equal(row.Mesh.Triangles.Length * 9 / 16, seen);
    }

    /// <summary>A piece of the wall, from 4 to 6 metres on the right.</summary>
    [Theory]
    [InlineData(0, 0, true)]      // it rests
    [InlineData(1, 0, false)]     // it slides aside
    [InlineData(0.2f, 0, true)]   // it sways
    public void WhatAThingThatMovesHasHiddenIsSeenAtOnce(float metres, float eye, bool isHidden)
    {
        using var test = new TestStage();
        MeshView piece = test.Add("piece").Add(new MeshView { Mesh = MeshFacetsTests.Row(1, Vector3.One).Mesh });
        (piece.Transform.Position, piece.Transform.LocalScale) = (new Vector3(4, -1, 10), new Vector3(2));
        piece.Follow(0);
        if (metres > 0) piece.Transform.Position += new Vector3(metres, 0, 0);
        piece.Follow(1);
        Foreground foreground = AtWall(Vector3.Zero).SeenFrom(From(new Vector3(eye, 0, 0)), now: 1, lastPicture: 0)!;

        foreground.Uncover(piece.MovedIn == 1 ? [piece] : [], [], []);

        var half = new Vector3(0.5f);
        Assert.Equal(isHidden, foreground.Hides(new Bounds(-half, half), Matrix4x4.CreateTranslation(10, 0, 20)));
        Assert.True(foreground.Hides(new Bounds(-half, half), Matrix4x4.CreateTranslation(18, 0, 20)));
    }

    [Fact]
    public void WheelsOfOnesOwnCarUncoverNothingWhileTheyTurn()
    {
        using var test = new TestStage();
        MeshView wheel = test.Add("wheel").Add(new MeshView { Mesh = MeshFacetsTests.Row(1, Vector3.One).Mesh });
        wheel.Transform.Position = new Vector3(3, 0, 6);
        wheel.Follow(0);
        var step = new Vector3(0, 0, 0.6f);
        wheel.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, 2);
        wheel.Transform.Position += wheel.Center + step - wheel.Transform.PointToWorld(wheel.Mesh!.Bounds.Center);
        wheel.Follow(1);
        Foreground foreground = AtWall(Vector3.Zero).SeenFrom(From(step), now: 1, lastPicture: 0)!;

        foreground.Uncover([wheel], [], []);

        var half = new Vector3(0.5f);
        Assert.True(foreground.Hides(new Bounds(-half, half), Matrix4x4.CreateTranslation(10, 0, 20)));
    }

    /// <summary>Ten metres ahead, its edge wanders by nine blocks for each metre that the eye steps aside.</summary>
    [Theory]
    [InlineData(0, 165, 20, true)]
    [InlineData(0, 165, 8, false)]    // in front of it
    [InlineData(0, 153, 20, false)]   // beside it
    [InlineData(1, 153, 20, false)]   // the wall has come there, but what was seen still counts
    [InlineData(-1, 163, 20, false)]  // and no longer there
    public void TheNextPictureShowsTheWallWhereItHasCome(float step, int column, float distance, bool isHidden)
    {
        Foreground foreground = AtWall(Vector3.Zero).SeenFrom(From(new Vector3(step, 0, 0)), now: 1, lastPicture: 0)!;
        // Until it has seen the wall in a few pictures, there may be gaps in it.
        for (int picture = 0; picture < 3; picture++) foreground.Uncover([], [], []);
        var cover = new Cover();
        cover.SeenFrom(From(Vector3.Zero), null, []);
        cover.SeenFrom(From(new Vector3(step, 0, 0)), foreground, []);

        float depth = DepthAt(distance);
        Assert.Equal(isHidden, cover.Hides(Vector128.Create(column, 90f, depth, 0), Vector128.Create(column + 3, 92f, depth, 0)));
    }

    static ViewPoint From(Vector3 eye) => ViewPoint.Along(eye, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, ViewPoint.Perspective(90, 16 / 9f, Near, Far));
    static float DepthAt(float distance) => Near * (Far - distance) / (distance * (Far - Near));

    static Foreground AtWall(Vector3 eye)
    {
        var foreground = new Foreground();
        foreground.Renew(From(eye), frame: 0);
        for (int i = 0; i < foreground.Depths.Length; i++)
            foreground.Depths[i] = i % Foreground.Columns >= Foreground.Columns / 2 ? DepthAt(10) : 0;
        return foreground;
    }
}
