using System.Numerics;

namespace Kestrum.Platform;

/// <summary>A few upright areas that lie beside each other and hold all that has been put into them.</summary>
sealed class Patches
{
    // Each takes calls of its own, which cost as much as so many pixels.
    const int Most = 8;
    const float Call = 2000;

    readonly List<Area> areas = new(Most + 1);

    public int Count => areas.Count;

    public void Clear() => areas.Clear();

    public void Add(Area area)
    {
        area = new Area(new Vector2(MathF.Floor(area.Min.X), MathF.Floor(area.Min.Y)), new Vector2(MathF.Ceiling(area.Max.X), MathF.Ceiling(area.Max.Y)));
        if (!area.IsEmpty) Put(area);
    }

    public List<Area>.Enumerator GetEnumerator() => areas.GetEnumerator();

    void Put(Area area)
    {
        for (int i = 0; i < areas.Count; i++)
        {
            if (Waste(areas[i], area) > Call && areas[i].Within(area).IsEmpty) continue;
            // It may reach others now.
            area = Taken(i).With(area);
            i = -1;
        }
        areas.Add(area);
        if (areas.Count <= Most) return;
        area = Taken(Most);
        int nearest = 0;
        for (int i = 1; i < areas.Count; i++)
            if (Waste(areas[i], area) < Waste(areas[nearest], area)) nearest = i;
        Put(Taken(nearest).With(area));
    }

    Area Taken(int place)
    {
        Area area = areas[place];
        areas[place] = areas[^1];
        areas.RemoveAt(areas.Count - 1);
        return area;
    }

    static float Waste(Area one, Area other) => Pixels(one.With(other)) - Pixels(one) - Pixels(other);

    static float Pixels(Area area) => area.Size.X * area.Size.Y;
}
