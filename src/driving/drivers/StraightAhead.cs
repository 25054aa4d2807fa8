namespace Kestrum;

/// <summary>Along the street from a place on its line, and how far one gets that way without steering.</summary>
public readonly record struct StraightAhead(Vector3 Way, float Free)
{
    const float Furthest = 24, Step = 2, Side = 1.3f, Looks = 10; // metres
    const float Sways = 0.05f; // of the way: nobody drives as if by a ruler, and banked roads pull
    const float Widest = 6, Turn = 2; // degrees

    public static StraightAhead From(DrivingLine line, float along)
    {
        Vector3 street = Street(line, along);
        float best = 0, sum = 0, count = 0;
        for (float turn = -Widest; turn <= Widest; turn += Turn)
        {
            float free = Reach(line, along, Turned(street, turn));
            if (free < best) continue;
            if (free > best) (best, sum, count) = (free, 0, 0);
            (sum, count) = (sum + turn, count + 1);
        }
        return new StraightAhead(Turned(street, sum / count), best);
    }

    /// <summary>As its kerbs lead from here on: the line swings from one to the other, and out of a corner the way behind him points at a house.</summary>
    static Vector3 Street(DrivingLine line, float along)
    {
        Vector3 way = Middle(line, along + Looks) - Middle(line, along);
        return Vector3.Normalize(way with { Y = 0 }) with { Y = line.Forward(along).Y };
    }

    static Vector3 Middle(DrivingLine line, float along) => line.Place(along, (line.RightRoom(along) - line.LeftRoom(along)) / 2);

    static Vector3 Turned(Vector3 way, float degrees) => Vector3.Normalize(Vector3.Transform(way, Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180)));

    static float Reach(DrivingLine line, float along, Vector3 way)
    {
        Vector3 from = line.Place(along, 0);
        for (float far = Step; far <= Furthest; far += Step)
        {
            along = line.Follow(from + way * far, along);
            float aside = line.Aside(from + way * far, along);
            float side = Side + far * Sways;
            if (aside > line.RightRoom(along) - side || -aside > line.LeftRoom(along) - side) return far - Step;
        }
        return Furthest;
    }
}
