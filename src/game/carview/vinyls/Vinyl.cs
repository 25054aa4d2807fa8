namespace Kestrum;

/// <summary>One vinyl on a car, as it is drawn.</summary>
public sealed class Vinyl(string id, DecalSave save)
{
    /// <summary>In meters: what a pixel of the record stands for, and how many of them a picture has that is neither stretched nor shrunk.</summary>
    public const float PixelSize = 0.0035f, PictureSize = 200;

    const float WidestGlow = 0.09f;

    Texture? picture;
    SoundPicture? sound;
    string? written;

    public string Id => id;
    public DecalSave Save => save;

    /// <summary>Its letters, when it is a text.</summary>
    public DecalSaveText? Text { get; init; }

    public Font? Typeface => Text == null ? null : Stage.Current.Content.Asset<Font>(Text.fontId != null && Stage.Current.Content.Has<Font>(Text.fontId) ? Text.fontId : "vinyls/fonts/signwriter");

    /// <summary>From an earlier editor, which alone can change it.</summary>
    public bool IsOlder { get; init; }

    /// <summary>It moves with what the car plays.</summary>
    public bool IsSound => save.type == DecalType.Equalizer;

    /// <summary>What it sticks to, and the record of that window.</summary>
    internal StickySurface Surface { get; set; } = null!;
    internal DecalSaveGlass? Glass { get; set; }

    public Vector3 Place { get => save.lastRayCastPosition; set => save.lastRayCastPosition = value; }
    public Vector3 Normal { get => save.rotation; set => save.rotation = value; }

    /// <summary>Where its upper side lies, seen from the car.</summary>
    public Vector3 Up
    {
        get => UpAt(save.angle);
        set
        {
            (Vector3 up, Vector3 left) = Straight;
            save.angle = MathF.Atan2(Vector3.Dot(value, left), Vector3.Dot(value, up)) * (180 / MathF.PI);
        }
    }

    /// <summary>How high the letters of a text are, however they came to be so.</summary>
    public float LetterSize => save.sizeY * save.sizeZ;

    /// <summary>In meters.</summary>
    public Vector2 Size
    {
        get
        {
            Vector2 scale = new Vector2(save.sizeX, save.sizeY) * PixelSize;
            return Text == null ? scale * PictureSize : scale * (Picture is TextPicture text ? text.Size * save.sizeZ : new Vector2(save.sizeZ));
        }
    }

    Texture Picture
    {
        get
        {
            string wanted = Text == null ? save.imageId ?? "" : $"{Text.fontId}\n{save.imageId}";
            if (picture != null && written == wanted) return sound?.Picture ?? picture;
            written = wanted;
            picture = Text == null ? Load(save.imageId) : TextPicture.Write(Typeface!, save.imageId ?? "");
            return sound?.Picture ?? picture;
        }
    }

    public Overlay Stick(in VinylMotion motion)
    {
        Vector2 size = Size * motion.Scale;
        Color color = save.color;
        return new Overlay
        {
            Shine = IsSound ? 1 : 0,
            Picture = Picture, Place = Place, Normal = Normal, Up = UpAt(save.angle + motion.Angle),
            Size = save.flipped ? size with { X = -size.X } : size,
            Tint = color with { A = color.A * motion.Opacity },
            Glow = save.hasGlow ? (Color)save.glowColor with { A = (0.3f + 0.7f * save.glowStrength01) * motion.Opacity } : default,
            GlowWidth = WidestGlow * (0.15f + 0.85f * save.glowSize01),
        };
    }

    /// <summary>The bands are those of the stereo; none let it stand still.</summary>
    internal void Hear(ReadOnlySpan<float> bands, double seconds)
    {
        if (IsSound) (sound ??= new SoundPicture(Load(save.imageId), save.imageId ?? "")).Draw(bands, seconds);
    }

    internal void Free() => sound?.Free();

    /// <summary>Nothing of it is ever farther from its middle.</summary>
    public float Reach => Size.Length() / 2 * (DecalAnimator.Moves(save) ? DecalAnimator.Greatest : 1) + (save.hasGlow ? WidestGlow : 0);

    (Vector3 Up, Vector3 Left) Straight
    {
        get
        {
            Vector3 normal = Normal, wanted = ((DecalPoint)save.decalPointIndex).Up(), up = wanted - normal * Vector3.Dot(wanted, normal);
            up = up.LengthSquared() > 1e-6f ? Vector3.Normalize(up) : Vector3.Normalize(Vector3.Cross(normal, Vector3.UnitX));
            return (up, Vector3.Cross(up, normal));
        }
    }

    Vector3 UpAt(float degrees)
    {
        (Vector3 up, Vector3 left) = Straight;
        (float sine, float cosine) = MathF.SinCos(degrees * (MathF.PI / 180));
        return up * cosine + left * sine;
    }

    static Texture Load(string? id) => Stage.Current.Content.Asset<Texture>(id != null && Stage.Current.Content.Has<Texture>(id) ? id : "vinyls/bwsimple/dots_round");
}
