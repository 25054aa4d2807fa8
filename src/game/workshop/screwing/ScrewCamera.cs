namespace Kestrum;

/// <summary>Looks at the bolts of one part, from the side they are turned from.</summary>
[Needs<VirtualCamera>]
public sealed class ScrewCamera : Component
{
    const float Fit = 1.9f, Nearest = 0.32f, Farthest = 1.4f;

    public void ShowAt(CarPartWithScrews part)
    {
        Vector3 middle = Vector3.Zero, axis = Vector3.Zero;
        foreach (ScrewView screw in part.Screws)
        {
            middle += screw.Transform.Position / part.ScrewsCount;
            axis += screw.Transform.Up;
        }
        float size = 0;
        foreach (ScrewView screw in part.Screws) size = Math.Max(size, Vector3.Distance(screw.Transform.Position, middle));
        Vector3 outward = axis.LengthSquared() > 0.01f ? Vector3.Normalize(axis) : -Stage.Drawing.Camera!.Transform.Forward;

        Vector3 from = middle + outward * Math.Clamp(size * Fit, Nearest, Farthest);
        Transform.SetPose(from, LookFrom(from, middle));
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

    static Quaternion LookFrom(Vector3 from, Vector3 to)
    {
        Vector3 way = Vector3.Normalize(to - from);
        return Angles.ToRotation(new Vector3(-MathF.Asin(way.Y) * 180 / MathF.PI, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI, 0));
    }
}
