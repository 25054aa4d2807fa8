/*
 * Fills blocks from a clip at a changing pitch, with the guests of a tune mixed in. Start takes a
 * clip and counts as its user until Release, which lets the clip drop what it decoded, so the two
 * belong together. In between, Read moves the place on while it sounds, and Skip moves it without
 * sound.
 */
namespace Kestrum.Platform;

/// <summary>Plays a clip. Finished ones are used again for other sources.</summary>
sealed class ClipVoice : Voice
{
    double seconds;
    /// <summary>
    /// Below zero until the first block is read, which then takes the aims at once instead of
    /// gliding to them.
    /// </summary>
    float pitch, guests;

    public SoundSource? Owner { get; private set; }
    public SoundClip Clip { get; private set; } = null!;
    public float PitchAim, GuestsAim;
    public bool Loops;

    public double Seconds { get => seconds; set => seconds = Math.Max(value, 0); }

    public void Start(SoundSource owner, SoundClip clip)
    {
        StartAfresh();
        (Owner, Clip, seconds, pitch, guests) = (owner, clip.ForNextUser(), 0, -1, -1);
        Clip.AddUser();
    }

    public void Release()
    {
        Clip.RemoveUser();
        (Owner, Clip) = (null, null!);
    }

    public override void Skip(int frames) => Advance((double)frames / Mixer.Rate * PitchAim);

    protected override bool BeginsSoftly => seconds > 0;

    protected override void Read(Span<float> left, Span<float> right)
    {
        // Taken once for the whole block, since a decoding task may replace them meanwhile.
        if (Clip.Samples is not { } samples)
        {
            // It begins when it is decoded; only what will never be must not wait.
            left.Clear();
            right.Clear();
            IsOver |= Clip.Failure != null;
            return;
        }

        if (pitch < 0) pitch = PitchAim;
        // Frames of the clip for each frame of output: a clip at half the rate of the mixer moves
        // on by 0.5 at pitch 1.
        double place = seconds * samples.Rate, length = samples.Frames, step = (double)samples.Rate / Mixer.Rate;
        // Spread over the block, so that pitch arrives at its aim without a jump.
        float pitchStep = (PitchAim - pitch) / left.Length;
        bool isStereo = samples.Channels > 1, hasGuests = samples.Channels > 3;
        if (guests < 0) guests = GuestsAim;
        float guestsStep = (GuestsAim - guests) / left.Length;
        for (int i = 0; i < left.Length; i++)
        {
            // Without a loop the place stays at the end, where there is only silence for the rest
            // of the block.
            if (place >= length) place = Loops && length > 0 ? place % length : length;
            left[i] = samples.At(place, 0, Loops);
            right[i] = isStereo ? samples.At(place, 1, Loops) : left[i];
            if (hasGuests && guests + GuestsAim > 0)
            {
                left[i] += samples.At(place, 2, Loops) * guests;
                right[i] += samples.At(place, 3, Loops) * guests;
            }
            guests += guestsStep;
            place += step * pitch;
            pitch += pitchStep;
        }
        seconds = place / samples.Rate;
        IsOver |= !Loops && place >= length;
    }

    /// <summary>
    /// A loop keeps what runs over: 2.5 seconds into a clip of 2 becomes 0.5.
    /// </summary>
    void Advance(double by)
    {
        double length = Clip.Seconds;
        seconds += by;
        if (seconds < length) return;
        if (Loops && length > 0) seconds %= length;
        else IsOver = true;
    }
}
