namespace Kestrum;

/// <summary>A tune for cars, and what it does to them. "Level" is how strong its bass is at a moment, 0 to 1.</summary>
[Authored]
public sealed class CarMusicConfig
{
    /// <summary>Also of the record that lets the player have it.</summary>
    [KeyField] public string uid = "";
    public string titleName = "";
    public bool availableOnStart;
    public SoundClip? clip;

    /// <summary>In seconds.</summary>
    public float startTime;

    /// <summary>From which level on a beat kicks the car, and from which it does so with all its force.</summary>
    public Vector2 pushLimits;

    /// <summary>From this level on a beat works on everything that may come off.</summary>
    public float breakLimit = 0.99f;

    /// <summary>How hard the kick is at those two levels, and what the amplifier adds at none and at all of its power.</summary>
    public Vector2 pushForceMinMax, gainPushPower;

    /// <summary>In decibels: how much the amplifier raises soft passages, at none and at all of its power.</summary>
    public Vector2 gainMinMax;

    /// <summary>Where it lies, for a file of the player's own.</summary>
    [NotAuthored] public string? path { get; private init; }
    public bool custom => path != null;

    public CarMusicConfig For(SoundClip tune, string title, string file) => new()
    {
        uid = file, titleName = title, clip = tune, availableOnStart = true, path = file,
        pushLimits = pushLimits, breakLimit = breakLimit, pushForceMinMax = pushForceMinMax, gainPushPower = gainPushPower, gainMinMax = gainMinMax,
    };
}
