namespace Kestrum;

/// <summary>How fast a car may be anywhere on a line, so that its tyres hold all bends ahead and its brakes suffice until there. In m/s.</summary>
public sealed class BendSpeeds
{
    public const float FirmBrakes = 8.2f; // m/s², a little less than any car can do
    public const float Reaction = 0.12f; // seconds
    const float Straight = 0.0004f; // one over metres
    const float Crawls = 6, Easy = 9; // m/s; the second one frightens nobody
    const float Reserve = 12; // metres

    readonly DrivingLine line;
    readonly float[] allowed;
    readonly float step;

    /// <summary>For computer drivers, who steer with their tyres alone.</summary>
    public BendSpeeds(DrivingLine line, float grip, float daring) : this(line, FastestWith(grip, daring)) { }

    /// <param name="fastest">By the radius, in metres.</param>
    public BendSpeeds(DrivingLine line, Func<float, float> fastest)
    {
        (this.line, step, allowed) = (line, line.Length / (line.IsClosed ? line.Count : line.Count - 1), new float[line.Count]);
        for (int i = 0; i < allowed.Length; i++)
        {
            float bend = MathF.Abs(line.Bend(i * step));
            allowed[i] = bend < Straight ? float.MaxValue : fastest(1 / bend);
        }
    }

    /// <summary>Whoever was carried out of a bend is slower there in the next round.</summary>
    public void BeCareful(float along, float outwards)
    {
        const int before = 20, behind = 4;
        const float each = 0.0015f;
        for (int i = -before; i <= behind; i++)
        {
            int at = Wrap((int)(along / step) + i);
            if (at >= 0 && at < allowed.Length && allowed[at] > Crawls) allowed[at] *= 1 - each * outwards;
        }
    }

    /// <param name="aside">Who passes on the inside has the tighter bend.</param>
    /// <param name="braking">Of firm braking.</param>
    /// <param name="share">Of what the bends allow above an easy pace.</param>
    /// <param name="reaction">Seconds until he brakes.</param>
    public float At(float along, float aside, float speed, float braking, float share = 1, float reaction = Reaction)
    {
        float brakes = FirmBrakes * braking, least = float.MaxValue;
        int here = (int)MathF.Floor(along / step), far = (int)((speed * speed / (2 * brakes) + MathF.Max(speed * reaction, Reserve)) / step);
        for (int i = 1; i <= far; i++)
        {
            int at = Wrap(here + i);
            if (at < 0) continue; // a grid lies before the start
            if (at >= allowed.Length) break;
            if (allowed[at] == float.MaxValue) continue;
            float most = allowed[at] * MathF.Sqrt(Math.Clamp(1 - line.Bend(at * step) * aside, 0.6f, 1.3f));
            if (most > Easy) most = float.Lerp(Easy, most, share);
            least = MathF.Min(least, MathF.Sqrt(most * most + 2 * brakes * MathF.Max((here + i) * step - along - speed * reaction, 0)));
        }
        return least;
    }

    static Func<float, float> FastestWith(float grip, float daring)
    {
        Cornering cornering = Stage.Current.Content.Asset<Cornering>(Cornering.File);
        return radius => cornering.FastestIn(radius, grip) / 3.6f * daring;
    }

    int Wrap(int i) => line.IsClosed ? (i + allowed.Length) % allowed.Length : i;
}
