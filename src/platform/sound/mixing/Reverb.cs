namespace Kestrum.Platform;

/// <summary>
/// The walls around everything that sounds. Each ear has some delay lines that feed themselves, of lengths without a common
/// measure, and two more that smear their echoes into a tail.
/// </summary>
sealed class Reverb
{
    static readonly int[] lengths = [1117, 1277, 1423, 1559, 1693, 1811], smears = [557, 353];

    // The other ear's walls stand a little further away.
    const int Apart = 23;
    const float Smear = 0.5f, Dullness = 0.35f;

    // A slide of about a tenth of a second.
    const float Slide = 0.1f;

    readonly Ear left = new(0), right = new(Apart);
    float level, ringing;

    /// <summary>Adds the answer of a place to what sounds in it.</summary>
    public void Apply(Span<float> block, Echo place)
    {
        level += (place.Level - level) * Slide;
        if (place.Level > 0) ringing = MathF.Max(place.Seconds, 0.1f);
        if (level < 0.001f) (level, ringing) = (0, MathF.Max(ringing - (float)block.Length / 2 / Mixer.Rate, 0));
        if (ringing <= 0) return;

        float seconds = place.Seconds > 0 ? place.Seconds : 0.3f;
        left.SetSeconds(seconds);
        right.SetSeconds(seconds);
        for (int i = 0; i < block.Length; i += 2)
        {
            float heard = (block[i] + block[i + 1]) * 0.5f;
            block[i] += left.Next(heard) * level;
            block[i + 1] += right.Next(heard) * level;
        }
    }

    sealed class Ear(int further)
    {
        readonly float[][] lines = [.. lengths.Select(length => new float[length + further])], smearing = [.. smears.Select(length => new float[length + further])];
        readonly float[] dull = new float[lengths.Length], keep = new float[lengths.Length];
        readonly int[] at = new int[lengths.Length], smearedAt = new int[smears.Length];
        float setFor, gain;

        public void SetSeconds(float seconds)
        {
            if (seconds == setFor) return;
            setFor = seconds;
            float power = 0;
            for (int i = 0; i < lines.Length; i++)
            {
                keep[i] = MathF.Pow(10, -3f * lines[i].Length / (seconds * Mixer.Rate));
                power += 1 / (1 - keep[i] * keep[i]);
            }
            gain = 1 / MathF.Sqrt(power); // a long tail is not a louder one
        }

        public float Next(float input)
        {
            float sum = 0;
            for (int i = 0; i < lines.Length; i++)
            {
                float[] line = lines[i];
                float old = line[at[i]];
                sum += old;
                dull[i] = old + (dull[i] - old) * Dullness;
                line[at[i]] = input + dull[i] * keep[i];
                if (++at[i] == line.Length) at[i] = 0;
            }
            for (int i = 0; i < smearing.Length; i++)
            {
                float[] line = smearing[i];
                float old = line[smearedAt[i]];
                line[smearedAt[i]] = sum + old * Smear;
                sum = old - sum * Smear;
                if (++smearedAt[i] == line.Length) smearedAt[i] = 0;
            }
            return sum * gain;
        }
    }
}
