namespace Kestrum.Platform;

/// <summary>
/// Something that sounds. The game aims it, the mixer follows from block to block, so that no change makes a click.
/// Both hold the mixer's lock while they touch it.
/// </summary>
abstract class Voice
{
    float left, right, narrow;
    bool isFresh = true;

    public SoundGroup Group;
    public float LeftAim, RightAim;

    /// <summary>How much of its own width it loses: things in the world sound from one place.</summary>
    public float NarrowAim;
    public bool IsPaused;

    /// <summary>Others have to make room for it.</summary>
    public bool StaysHeard;

    /// <summary>Fades out within a block and is over.</summary>
    public bool IsEnding;

    /// <summary>Nothing more will come.</summary>
    public bool IsOver { get; protected set; }

    public float Loudness => MathF.Max(LeftAim, RightAim);

    /// <summary>Where it stands when only some can be heard.</summary>
    public float Rank => StaysHeard && Loudness > 0 ? float.MaxValue : Loudness;

    /// <summary>Adds one block to both channels of the target.</summary>
    public void AddTo(Span<float> target, Span<float> ownLeft, Span<float> ownRight)
    {
        if (IsEnding || IsPaused) (LeftAim, RightAim) = (0, 0);
        if (isFresh) (left, right, narrow, isFresh) = BeginsSoftly ? (0, 0, NarrowAim, false) : (LeftAim, RightAim, NarrowAim, false);
        if (left + right + LeftAim + RightAim <= 0)
        {
            if (!IsPaused) Skip(ownLeft.Length);
        }
        else
        {
            Read(ownLeft, ownRight);
            Pan(target, ownLeft, ownRight);
        }
        (left, right, narrow) = (LeftAim, RightAim, NarrowAim);
        IsOver |= IsEnding;
    }

    /// <summary>Moves on without a sound.</summary>
    public abstract void Skip(int frames);

    /// <summary>In the middle of a wave it would begin with a click.</summary>
    protected virtual bool BeginsSoftly => false;

    protected abstract void Read(Span<float> left, Span<float> right);

    protected void StartAfresh() => (isFresh, IsOver, IsEnding, IsPaused) = (true, false, false, false);

    void Pan(Span<float> target, ReadOnlySpan<float> ownLeft, ReadOnlySpan<float> ownRight)
    {
        float step = 1f / ownLeft.Length, l = left, r = right, n = narrow;
        float lStep = (LeftAim - l) * step, rStep = (RightAim - r) * step, nStep = (NarrowAim - n) * step;
        for (int i = 0; i < ownLeft.Length; i++)
        {
            float side = (ownLeft[i] - ownRight[i]) * 0.5f * n;
            target[2 * i] += (ownLeft[i] - side) * l;
            target[2 * i + 1] += (ownRight[i] + side) * r;
            (l, r, n) = (l + lStep, r + rStep, n + nStep);
        }
    }
}
