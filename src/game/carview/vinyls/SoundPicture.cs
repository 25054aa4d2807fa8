namespace Kestrum;

/// <summary>One of the pictures of sound, as it moves with the music.</summary>
sealed class SoundPicture(Texture still, string id)
{
    const int Size = 256;

    /// <summary>At this strength all bands together show the picture as it was drawn.</summary>
    const float AsDrawn = 0.65f;

    enum Motion { Stands, Swings, Grows, Runs, Falls }

    readonly Motion motion = id[(id.LastIndexOf('/') + 1)..] switch
    {
        "bars_mirrored" or "tide" => Motion.Swings,
        "bars_round" => Motion.Grows,
        "ripples" or "ripples_crossing" => Motion.Runs,
        "rain" => Motion.Falls,
        _ => Motion.Stands,
    };

    public RenderTexture Picture { get; } = new() { Width = Size, Height = Size };

    public void Draw(ReadOnlySpan<float> bands, double seconds)
    {
        bool plays = bands.Length >= InteriorSound.BandsCount;
        Vector4 low = plays ? new Vector4(bands[..4]) : new Vector4(AsDrawn), high = plays ? new Vector4(bands[4..8]) : new Vector4(AsDrawn);
        Stage.Current.Drawing.Painter.Draw(Picture, "sound", low, still, more: high, motion: new Vector4((float)motion, plays ? (float)(seconds % 1000) : 0, 0, 0));
    }

    public void Free() => Picture.Free();
}
