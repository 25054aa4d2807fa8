using System.Numerics;
using Jitter2.LinearMath;

namespace Kestrum.Platform;

/// <summary>What to do when it has got between things from where no way leads on.</summary>
public sealed partial class Walker
{
    const float Tries = 0.3f, Nearest = 0.45f, Further = 0.25f, Furthest = 3, Highest = 0.5f; // metres; nobody climbs onto a hood by it
    const int Ways = 12;

    /// <summary>Stands beside whatever holds it, on the nearest floor that it sees. Does nothing while it can walk somewhere.</summary>
    public void GetFree()
    {
        Vector3 feet = PushedOut(Transform.Position);
        for (int i = 0; i < Ways; i++)
            if ((Slide(feet, Tries * Way(i), seconds: 0) - feet).LengthSquared() > Tries * Tries / 4)
                return;
        for (float far = Nearest; far < Furthest; far += Further)
            for (int i = 0; i < Ways; i++)
                if (FloorAt(far * Way(i)) is { } floor)
                {
                    Transform.Position = floor;
                    return;
                }
    }

    static Vector3 Way(int i)
    {
        (float sin, float cos) = MathF.SinCos(i * 2 * MathF.PI / Ways);
        return new Vector3(sin, 0, cos);
    }

    Vector3? FloorAt(Vector3 way)
    {
        Vector3 eyes = Transform.Position + Height * Vector3.UnitY;
        if (Tree.RayCast(eyes, way, 1, blocksRay, null, out _, out _, out _)) return null;
        if (!Tree.RayCast(eyes + way, -Vector3.UnitY, Height * 2, blocksRay, null, out _, out JVector face, out float depth) || face.Y < Lowest || depth < Height - Highest) return null;
        Vector3 floor = eyes + way - depth * Vector3.UnitY;
        return HasRoom(floor) ? floor : null;
    }
}
