/*
 * Chooses a sideways offset from a driver's line by geometry alone and keeps no state. Find tries
 * the line itself, then spots beside each of the others, and lets IsFree judge them; MissesBuoys
 * is a separate test that Find does not ask. The way has to be of unit length, since dot products
 * with it are read as metres.
 */
namespace Kestrum;

/// <summary>How far beside his way somebody has to drive so that he touches nobody.</summary>
public static class ElbowRoom
{
    const float Long = 4.3f, Wide = 2, Looks = 0.4f; // metres, metres, seconds
    const float Above = 1.8f, BesideBuoy = 1.5f, BeforeBuoy = 5, BehindBuoy = 2.7f;

    public static Vector3 RightOf(Vector3 way) => Vector3.Normalize(new Vector3(way.Z, 0, -way.X));

    /// <param name="speed">In m/s; whoever is fast looks further ahead.</param>
    /// <param name="aside">Where he drives now, in metres to the right of his way.</param>
    public static float Find(Vector3 place, Vector3 way, float speed, float aside, ReadOnlySpan<Vector3> others)
    {
        if (IsFree(place, way, speed, 0, others)) return 0;
        Vector3 right = RightOf(way);
        (float best, float least) = (aside, float.MaxValue);
        foreach (Vector3 other in others)
            for (int side = -1; side <= 1; side += 2)
            {
                // Just outside the width that IsFree refuses. Somebody 1 m to the right gives
                // -1.05 and 3.05; from aside 0 they cost 1.575 and 4.575, so left wins if free.
                float at = Vector3.Dot(other - place, right) + side * (Wide + 0.05f), cost = MathF.Abs(at) + 0.5f * MathF.Abs(at - aside);
                if (cost < least && IsFree(place, way, speed, at, others)) (best, least) = (at, cost);
            }
        // Still aside if no spot was free.
        return best;
    }

    public static bool IsFree(Vector3 place, Vector3 way, float speed, float aside, ReadOnlySpan<Vector3> others)
    {
        Vector3 right = RightOf(way);
        foreach (Vector3 other in others)
        {
            Vector3 to = other - place;
            float ahead = Vector3.Dot(to, way);
            // At 10 m/s it looks 4.3 + 4 = 8.3 m ahead, but always 4.3 m back.
            if (ahead > -Long && ahead < Long + speed * Looks && MathF.Abs(Vector3.Dot(to, right) - aside) < Wide && MathF.Abs(to.Y) < Above) return false;
        }
        return true;
    }

    public static bool MissesBuoys(Vector3 place, Vector3 way, float aside, ReadOnlySpan<Vector3> buoys)
    {
        Vector3 right = RightOf(way);
        foreach (Vector3 buoy in buoys)
        {
            Vector3 to = buoy - place;
            if (Vector3.Dot(to, way) is > -BehindBuoy and < BeforeBuoy && MathF.Abs(Vector3.Dot(to, right) - aside) < BesideBuoy) return false;
        }
        return true;
    }
}
