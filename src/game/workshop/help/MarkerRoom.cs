namespace Kestrum;

/// <summary>What the guide's markers leave free in the picture: the things they mean, each other, and the middle third, which belongs to what he looks at.</summary>
public sealed class MarkerRoom
{
    const float Gap = 12;

    /// <summary>Side by side they do not cover each other, however that is rounded.</summary>
    const float Touching = 0.1f;

    /// <summary>Markers stand on whole pixels, so one that was pushed to the edge of a panel may reach over it by so much.</summary>
    const float Rounded = 0.5f;

    /// <summary>Above or below its thing a marker is read with that, beside it with a neighbor.</summary>
    static readonly Vector2 aside = new(2, 1);

    /// <summary>The middle comes first: where there is no other place, a marker may lie there.</summary>
    readonly List<Area> taken = new(16);
    Vector2 screen;

    public void Begin(Vector2 screen)
    {
        this.screen = screen;
        taken.Clear();
        taken.Add(new Area(screen / 3, screen * 2 / 3));
    }

    public void Take(Area area) => taken.Add(area.Grown(Gap));

    /// <summary>Where it wants to be, or else the free place nearest to its thing. Always wholly inside the picture.</summary>
    /// <param name="thing">Null while that is out of sight: its marker waits at the border, and a long one may reach into the middle.</param>
    public Vector2 Find(Vector2 wanted, Vector2? thing, Vector2 half, float scale, List<ClearOfMarkers> panels)
    {
        Vector2 least = new Vector2(MarkerPlace.Border) + half, most = Vector2.Max(least, screen - least);
        wanted = Vector2.Clamp(wanted, least, most);
        return (thing == null ? null : Nearest(0)) ?? Nearest(1) ?? wanted;

        Vector2? Nearest(int from)
        {
            if (IsFree(wanted, from)) return wanted;
            (Vector2? nearest, float away) = (null, float.MaxValue);
            int edges = taken.Count * 2;
            for (int x = from * 2; x <= edges; x++)
                for (int y = from * 2; y <= edges; y++)
                {
                    Vector2 place = new(x == edges ? wanted.X : Edge(x).X, y == edges ? wanted.Y : Edge(y).Y);
                    float distance = Vector2.DistanceSquared(place * aside, (thing ?? wanted) * aside);
                    if (distance < away && place == Vector2.Clamp(place, least, most) && IsFree(place, from)) (nearest, away) = (place, distance);
                }
            return nearest;
        }

        Vector2 Edge(int index) => index % 2 == 0 ? taken[index / 2].Min - half : taken[index / 2].Max + half;

        bool IsFree(Vector2 place, int from)
        {
            for (int i = from; i < taken.Count; i++)
                if (!new Area(place - half, place + half).Within(taken[i]).Grown(-Touching).IsEmpty)
                    return false;
            return MarkerPlace.IsClear(place, half - new Vector2(Rounded), scale, panels, isMarker: true);
        }
    }
}
