namespace Kestrum;

/// <summary>Along the street from a place on its line, and how far one gets that way without steering.</summary>
public readonly record struct StraightAhead(Vector3 Way, float Free)
{
    const float Furthest = 40, Step = 2, Side = 1.3f; // metres
    const float Sways = 0.05f; // of the way: nobody drives as if by a ruler, and banked roads pull
    const float Widest = 8, Turn = 2; // degrees

    /// <param name="settled">The line swings from kerb to kerb; so many metres further on it leads as the street does.</param>
    public static StraightAhead From(DrivingLine line, float along, float settled)
    {
        float best = 0, sum = 0, count = 0;
        for (float turn = -Widest; turn <= Widest; turn += Turn)
        {
            float free = Reach(line, along, Street(line, along, settled, turn));
            if (free < best) continue;
            if (free > best) (best, sum, count) = (free, 0, 0);
            (sum, count) = (sum + turn, count + 1);
        }
        return new StraightAhead(Street(line, along, settled, sum / count), best);
    }

    static Vector3 Street(DrivingLine line, float along, float settled, float degrees)
    {
        Vector3 street = line.Forward(along + settled) with { Y = line.Forward(along).Y };
        return Vector3.Normalize(Vector3.Transform(street, Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180)));
    }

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
