namespace Kestrum;

/// <summary>Where a race could be lost on the way: a crossing or a sharp bend, and how it goes on there.</summary>
public sealed class RaceTurn : Component
{
    const float Bends = 1 / 200f, Near = 30, Longest = 300; // one over metres, metres
    const float Swings = 0.966f, TurnsIn = 0.6f; // the cosine of what a fast line turns long before the corner; of its sharpest piece

    [MainField] public ETurn turn;

    /// <summary>Metres from the start of the line: where the bend begins, and where one is half round it.</summary>
    [NotAuthored] public float begins, along;

    public void FindOn(DrivingLine line)
    {
        begins = along = line.Find(Transform.Position);
        if (turn == ETurn.Ahead) return;
        float from = begins, to = begins;
        while (!IsBend(from) && from < begins + Near) from = to += DrivingLine.Spacing;
        if (!IsBend(from)) return;
        while (IsBend(from - DrivingLine.Spacing) && from > begins - Longest) from -= DrivingLine.Spacing;
        while (IsBend(to + DrivingLine.Spacing) && to < begins + Longest) to += DrivingLine.Spacing;
        float sharpest = 0;
        for (float at = from; at <= to; at += DrivingLine.Spacing) sharpest = MathF.Max(sharpest, MathF.Abs(line.Bend(at)));
        (begins, along) = (from, (from + to) / 2);
        while (MathF.Abs(line.Bend(begins)) < sharpest * TurnsIn && Vector3.Dot(line.Forward(from), line.Forward(begins)) > Swings) begins += DrivingLine.Spacing;

        bool IsBend(float at) => line.Bend(at) * (turn == ETurn.Right ? 1 : -1) > Bends;
    }
}
