namespace Kestrum;

/// <summary>A point of the band's profile: how far out of the wall and down from the rim, and where it faces: out and up.</summary>
readonly record struct TrimPoint(float Out, float Down, Vector2 Normal);

/// <summary>What one would see of a trim band if it were cut through: a box with two round edges.</summary>
sealed class TrimProfile
{
    const int PointsOfRound = 4;

    public List<TrimPoint> Points { get; } = new(2 * PointsOfRound + 4);

    public void Shape(RibbonData ribbon)
    {
        (float depth, float thickness) = (ribbon.depth, ribbon.thickness);
        float radius = Math.Clamp(ribbon.smoothRadius, 0.001f, MathF.Min(depth, thickness / 2));
        Points.Clear();
        Points.Add(new TrimPoint(0, 0, Vector2.UnitY));
        for (int i = 0; i <= PointsOfRound; i++) AddRound(i, depth - radius, radius);
        for (int i = PointsOfRound; i <= 2 * PointsOfRound; i++) AddRound(i, depth - radius, thickness - radius);
        Points.Add(new TrimPoint(0, thickness, -Vector2.UnitY));

        void AddRound(int step, float outward, float down)
        {
            (float up, float aside) = MathF.SinCos((1 - (float)step / PointsOfRound) * (MathF.PI / 2));
            Points.Add(new TrimPoint(outward + aside * radius, down - up * radius, new Vector2(aside, up)));
        }
    }
}
