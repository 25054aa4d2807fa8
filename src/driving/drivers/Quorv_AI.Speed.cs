namespace Kestrum;

/// <summary>How fast he may be.</summary>
public sealed partial class Quorv_AI
{
    const float BestBrakes = 8.2f; // m/s²
    const float Leisure = 16; // m/s
    const float Straight = 0.0004f; // one over metres
    const float Remembered = 0.985f, Forgiven = 1.02f, MostCaution = 0.8f;

    /// <summary>For each place of the line the m/s that its bend allows.</summary>
    float[] allowed = [];

    /// <summary>What he learned there: less where he came off his line.</summary>
    float[] caution = [];
    float mistake = 1, untilMistake = 20, untilBetter;

    void FindSpeeds()
    {
        Cornering cornering = Stage.Content.Asset<Cornering>(Cornering.File);
        float grip = car.AllWheelColliders[0].tyreGrip;
        (allowed, caution) = (new float[line.Count], new float[line.Count]);
        Array.Fill(caution, 1);
        for (int i = 0; i < line.Count; i++)
        {
            float bend = MathF.Abs(line.Bend(i * Step));
            allowed[i] = bend < Straight ? float.MaxValue : cornering.FastestIn(1 / bend, grip) / 3.6f * habits.daring;
        }
    }

    float Step => line.Length / (line.IsClosed ? line.Count : line.Count - 1);

    /// <summary>In m/s.</summary>
    float ChooseSpeed(float seconds)
    {
        Err(seconds);
        Learn();
        float wished = SpeedForBends() * effort;
        if (rollsOut) wished = MathF.Min(wished, line.IsClosed ? Leisure : 0);
        return MathF.Min(wished, SpeedBehind());
    }

    /// <summary>So that from here on the brakes suffice for every bend ahead.</summary>
    float SpeedForBends()
    {
        float brakes = BestBrakes * habits.braking, speed = MathF.Max(me.Speed, 0), least = float.MaxValue, step = Step;
        int here = (int)MathF.Floor(me.Along / step), far = (int)((speed * speed / (2 * brakes) + 12) / step);
        for (int i = 1; i <= far; i++)
        {
            int at = here + i;
            if (line.IsClosed) at %= line.Count;
            else if (at < 0) continue; // a grid lies before the start
            else if (at >= line.Count) break;
            float most = allowed[at];
            if (most == float.MaxValue) continue;
            // Who passes on the inside has the tighter bend.
            float bend = line.Bend(at * step), wider = MathF.Sqrt(Math.Clamp(1 - bend * aside, 0.6f, 1.3f));
            most *= wider * caution[at] * mistake;
            float way = MathF.Max(i * step - speed * 0.12f, 0);
            least = MathF.Min(least, MathF.Sqrt(most * most + 2 * brakes * way));
        }
        return least;
    }

    /// <summary>People are not exact: now and then somebody is a little too fast, or too careful.</summary>
    void Err(float seconds)
    {
        untilBetter -= seconds;
        untilMistake -= seconds;
        if (untilBetter <= 0) mistake = 1;
        if (untilMistake > 0 || habits.mistakes <= 0) return;
        untilMistake = 60 / habits.mistakes * (0.5f + chance.NextSingle());
        untilBetter = 2 + 2 * chance.NextSingle();
        mistake = chance.NextSingle() < 0.5f ? 1.05f : 0.9f;
    }

    /// <summary>Whoever was carried out of a bend is slower there in the next round.</summary>
    void Learn()
    {
        int at = (int)(me.Along / Step);
        if (at < 0 || at >= caution.Length || !IsAlone) return;
        float bend = line.Bend(me.Along), outwards = (me.Aside - aside) * -MathF.Sign(bend);
        if (MathF.Abs(bend) < 0.003f || outwards < 0.9f) return;
        for (int i = -20; i <= 4; i++)
        {
            int near = line.IsClosed ? (at + i + caution.Length) % caution.Length : Math.Clamp(at + i, 0, caution.Length - 1);
            caution[near] = MathF.Max(caution[near] * (1 - 0.0015f * outwards), MostCaution);
        }
    }
}
