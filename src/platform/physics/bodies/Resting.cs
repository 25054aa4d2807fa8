using System.Numerics;

namespace Kestrum.Platform;

/// <summary>How a thing lies once it is put on a floor and let go: it tips over until its weight is well between the points that touch.</summary>
public static class Resting
{
    const int MostTips = 40;
    const float Touches = 0.0005f;

    /// <summary>How far it may lean without falling over, for each metre of height: on less it would not stay for long.</summary>
    const float Steady = 0.15f;

    /// <param name="points">What may touch the floor, in its own space.</param>
    /// <param name="center">Of its mass.</param>
    public static Quaternion From(Quaternion turn, ReadOnlySpan<Vector3> points, Vector3 center)
    {
        var placed = new Vector3[points.Length];
        var feet = new List<Vector2>();
        (Quaternion best, float steadiest) = (turn, float.MinValue);
        for (int tip = 0; tip < MostTips && steadiest < Steady; tip++)
        {
            float lowest = float.MaxValue;
            for (int i = 0; i < placed.Length; i++) lowest = MathF.Min(lowest, (placed[i] = Vector3.Transform(points[i] - center, turn)).Y);
            feet.Clear();
            foreach (Vector3 point in placed)
                if (point.Y < lowest + Touches)
                    feet.Add(new Vector2(point.X, point.Z));
            (Vector2 towards, float edge) = FindNearestEdge(feet);
            if (edge / -lowest > steadiest) (best, steadiest) = (turn, edge / -lowest);
            turn = Quaternion.Normalize(Tip(placed, lowest, towards, edge) * turn);
        }
        return best;
    }

    /// <summary>Of what its feet enclose, as seen from below its center; it is behind it where that is outside.</summary>
    static (Vector2 Towards, float Far) FindNearestEdge(List<Vector2> feet)
    {
        List<Vector2> round = Surround(feet);
        (Vector2 towards, float least) = (Vector2.UnitX, float.MaxValue);
        for (int i = 0; i < round.Count; i++)
        {
            Vector2 way = round[(i + 1) % round.Count] - round[i];
            if (way.LengthSquared() > 1e-10f) Try(Vector2.Normalize(new Vector2(way.Y, -way.X)));
            if (round[i].LengthSquared() > 1e-10f) Try(-Vector2.Normalize(round[i]));
        }
        return (towards, least);

        void Try(Vector2 outward)
        {
            float far = round.Max(foot => Vector2.Dot(foot, outward));
            if (far < least) (towards, least) = (outward, far);
        }
    }

    /// <summary>Only the outermost, one after the other.</summary>
    static List<Vector2> Surround(List<Vector2> feet)
    {
        if (feet.Count < 3) return feet;
        feet.Sort(static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var round = new List<Vector2>();
        for (int side = 0; side < 2; side++)
        {
            int first = round.Count;
            foreach (Vector2 foot in feet)
            {
                while (round.Count > first + 1 && Turn(round[^2], round[^1], foot) <= 0) round.RemoveAt(round.Count - 1);
                round.Add(foot);
            }
            round.RemoveAt(round.Count - 1);
            feet.Reverse();
        }
        return round;
    }

    static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>Over that edge, until the next point touches the floor.</summary>
    static Quaternion Tip(Vector3[] placed, float floor, Vector2 towards, float edge)
    {
        float least = MathF.PI;
        foreach (Vector3 point in placed)
        {
            float above = point.Y - floor;
            if (above >= Touches) least = MathF.Min(least, MathF.Atan2(above, Vector2.Dot(new Vector2(point.X, point.Z), towards) - edge));
        }
        return Quaternion.CreateFromAxisAngle(new Vector3(towards.Y, 0, -towards.X), least);
    }
}
