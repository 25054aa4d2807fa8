namespace Kestrum;

/// <summary>A curve that says how fast the time of a move runs, from its beginning to its end.</summary>
static class SpeedCurve
{
    const int Samples = 50;

    public static readonly Curve Even = new(new CurveKey(0, 1));

    /// <summary>Where it reaches 0, the move would never end.</summary>
    public static void Check(Complaints complaints, string field, Curve curve)
    {
        for (int i = 0; i < Samples; i++)
        {
            if (curve.Evaluate(i / (float)Samples) > 0) continue;
            complaints.Add(field, $"this curve is the speed of a move and must stay above 0, but it stands still at {i / (float)Samples:0.##}");
            return;
        }
    }
}
