using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public sealed class MarkerRoomTests
{
    static readonly Vector2 screen = new(1920, 1080), half = new(180, 28);

    /// <summary>Each thing has one marker over it; no marker covers a thing or another marker, and all are wholly in the picture.</summary>
    [Theory]
    [InlineData(1310, 380, 1275, 300)] // one part lies just behind the other
    [InlineData(960, 540, 960, 540)]   // both on one spot, where he looks
    [InlineData(1000, 40, 1300, 20)]   // at his feet
    [InlineData(1900, 1060, 1890, 500)] // in corners
    public void NoMarkerCoversAnything(float nextX, float nextY, float otherX, float otherY)
    {
        MarkerRoom room = new();
        room.Begin(screen);
        List<Area> taken = [];
        Vector2[] things = [new(nextX, nextY), new(otherX, otherY)];
        foreach (Vector2 thing in things) Take(new Area(thing, thing).Grown(50));

        foreach (Vector2 thing in things)
        {
            Vector2 place = room.Find(thing + new Vector2(0, MarkerPlace.AboveThing), thing, half, 1, []);
            Area marker = new(place - half, place + half);

            Assert.Equal(marker, marker.Within(new Area(default, screen)));
            Assert.All(taken, other => Assert.True(marker.Within(other).IsEmpty, $"{marker} covers {other}"));
            Take(marker);
        }

        void Take(Area area)
        {
            taken.Add(area);
            room.Take(area);
        }
    }

    /// <summary>A marker stands on whole pixels where a panel need not end: beside that it would seem to lie on it, and go far across the picture.</summary>
    [Fact]
    public void PushedAsideByAPanelAMarkerStaysAtItsThing()
    {
        using var display = new TestScreen("""  "+stick": { "Rect": { "anchor": "bottomLeft", "position": [70, 226], "size": [276.4, 280] } }  """);
        ClearOfMarkers stick = display["stick"].Add<ClearOfMarkers>();
        Vector2 thing = new(455, 312);
        MarkerRoom room = new();
        room.Begin(screen);
        room.Take(new Area(thing, thing).Grown(32));

        Vector2 place = room.Find(new Vector2(538, 396), thing, half, 1, [stick]);

        Assert.InRange(Vector2.Distance(place, thing), 0, 150);
    }
}
