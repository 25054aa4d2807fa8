namespace Kestrum;

public static class Bezier
{
    /// <summary>A point on the curve that leaves towards the inflection and arrives from it.</summary>
    public static Vector3 GetPosition(Vector3 start, Vector3 inflection, Vector3 end, float t)
    {
        float rest = 1 - t;
        return rest * rest * start + 2 * rest * t * inflection + t * t * end;
    }
}
