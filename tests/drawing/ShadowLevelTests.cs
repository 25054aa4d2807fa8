/*
 * Lets a shadow level follow the sun from one place, then from another, and checks which pixels of
 * its old picture can be used again. Each sampled pixel must either lie in a stale part or, moved
 * by Shift, show the same place in the world through the old view as through the new one.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class ShadowLevelTests
{
    const int Size = 1024;

    /// <summary>What stood in the old picture stands in the new one, moved along, or is drawn again.</summary>
    [Theory]
    [InlineData(4, 0, 0.6f)]
    [InlineData(-4, 3, 0.6f)]
    [InlineData(2, -5, 0.6f)]
    [InlineData(40, 0, 0.6f)]
    [InlineData(6, -3, 0.3f)] // a low sun, seen from one step higher
    public void NothingIsLostWhileItGoesAlong(float east, float north, float sunHeight)
    {
        var thing = new SceneObject("sun");
        thing.Transform.LocalRotation = Quaternion.CreateFromYawPitchRoll(2.1f, sunHeight, 0);
        SunLight sun = thing.Add(new SunLight { ShadowRange = 14 });
        var level = new ShadowLevel(1, 0, 0, 1) { Range = sun.ShadowRange };
        // Far from where its distances begin anew.
        Vector3 start = thing.Transform.Forward * (sun.ShadowRange * 20) + thing.Transform.Right * 130;
        level.Follow(sun, start, Size, canWait: false);
        level.Renew();
        // Taken between the two calls of Follow, because the comparison needs the view from before
        // the step.
        ViewPoint before = level.View;

        level.Follow(sun, start + new Vector3(east, 0, north), Size, canWait: false);

        // Only the step of 40 is too wide to carry anything over. Shift is then default, and a
        // pixel that is not stale would have to show the same place without moving.
        Assert.Equal(east > 20, level.Shift == default);
        for (int x = 8; x < Size; x += 16)
            for (int y = 8; y < Size; y += 16)
            {
                if (level.Stale.Any(place => IsIn(level.PartOf(Size, place), x, y))) continue;
                (int oldX, int oldY) = (x + level.Shift.Right, y + level.Shift.Up);
                Assert.True(IsIn(level.PartOf(Size), oldX, oldY));
                Vector3 there = PlaceOf(before, oldX, oldY), here = PlaceOf(level.View, x, y);
                Assert.Equal(0, Vector3.Distance(there, here), 0.002f);
            }
    }

    static bool IsIn(TargetPart part, int x, int y) => x >= part.Left && x < part.Left + part.Width && y >= part.Bottom && y < part.Bottom + part.Height;

    static Vector3 PlaceOf(ViewPoint view, int x, int y)
    {
        Assert.True(Matrix4x4.Invert(view.ToClip, out Matrix4x4 fromClip));
        // The middle of pixel 0 lies at 1/1024 - 1 in clip space. Vector3.Transform does not
        // divide by w, so this holds only for a view without perspective.
        return Vector3.Transform(new Vector3((x + 0.5f) * 2 / Size - 1, (y + 0.5f) * 2 / Size - 1, 0.5f), fromClip);
    }
}
