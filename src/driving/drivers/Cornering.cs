namespace Kestrum;

/// <summary>How fast a car holds a bend, as it was driven: for tyres of each quality the km/h by the bend's radius.</summary>
public sealed class Cornering : Asset
{
    public const string File = "driving/cornering";

    [Authored]
    public sealed class Tyres
    {
        public float grip;
        public Curve speeds = null!;
        public float widest;
    }

    /// <summary>From the worst to the best.</summary>
    public List<Tyres> tyres = [];

    /// <summary>In km/h.</summary>
    public float FastestIn(float radius, float grip)
    {
        int better = 1;
        while (better < tyres.Count - 1 && tyres[better].grip < grip) better++;
        (Tyres a, Tyres b) = (tyres[better - 1], tyres[better]);
        float share = Math.Clamp((grip - a.grip) / (b.grip - a.grip), -1, 1);
        return float.Lerp(On(a), On(b), share);

        // In wider bends than were tried the speed grows with the root of the radius.
        float On(Tyres own) => own.speeds.Evaluate(radius) * MathF.Sqrt(MathF.Max(radius / own.widest, 1));
    }
}
