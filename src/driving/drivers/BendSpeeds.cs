namespace Kestrum;

/// <summary>How fast a car may be anywhere on a line, so that its tyres hold all bends ahead and its brakes suffice until there. In m/s.</summary>
public sealed class BendSpeeds
{
    public const float FirmBrakes = 8.2f; // m/s², a little less than any car can do
    public const float Reaction = 0.12f; // seconds
    const float Holds = 0.9f; // of what the car can do: nobody hits the best line, and only on a wide road that costs him nothing
    const float Narrow = 4, Wide = 12; // metres outside of a bend
    const float Straight = 0.0004f; // one over metres
    const float Crawls = 6, Easy = 9; // m/s; the second one frightens nobody
    const float Dawdles = 0.8f; // of what a bend allows; who is slower in a wide one seems to wait
    const float Reserve = 12; // metres

    readonly DrivingLine line;
    readonly float[] allowed;
    readonly float step;

    /// <summary>As this car holds them on its tyres and on the ground where it stands, with the player at the wheel or anybody else.</summary>
    /// <param name="daring">Of what a practised driver gets out of it.</param>
    public BendSpeeds(DrivingLine line, Quorv_CarController car, float daring = 1)
    {
        (this.line, step, allowed) = (line, line.Length / (line.IsClosed ? line.Count : line.Count - 1), new float[line.Count]);
        for (int i = 0; i < allowed.Length; i++)
        {
            float bend = line.Bend(i * step), outside = bend > 0 ? line.LeftRoom(i * step) : line.RightRoom(i * step);
            float holds = float.Lerp(Holds, 1, Math.Clamp((outside - Narrow) / (Wide - Narrow), 0, 1));
            allowed[i] = MathF.Abs(bend) < Straight ? float.MaxValue : car.Inputs!.FastestIn(car, 1 / MathF.Abs(bend)) * holds * daring;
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
            if (most > Easy) most = MathF.Max(float.Lerp(Easy, most, share), most * Dawdles);
            least = MathF.Min(least, MathF.Sqrt(most * most + 2 * brakes * MathF.Max((here + i) * step - along - speed * reaction, 0)));
        }
        return least;
    }

    int Wrap(int i) => line.IsClosed ? (i + allowed.Length) % allowed.Length : i;
}
