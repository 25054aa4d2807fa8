namespace Kestrum;

/// <summary>The outside of a car, spread out: in which colors it has been worked on, and where something lies thick on it.</summary>
public sealed class PaintPicture
{
    readonly TexturePainter painter;
    RenderTexture? heights;

    public PaintPicture(TexturePainter painter, int size)
    {
        this.painter = painter;
        Colors = Blank(new RenderTexture { Width = size, Height = size });
    }

    public RenderTexture Colors { get; }

    /// <summary>There from the first run on.</summary>
    public RenderTexture Heights => heights ??= Blank(new RenderTexture { Width = Colors.Width, Height = Colors.Height, IsPlain = true });

    public void Free()
    {
        Colors.Free();
        heights?.Free();
    }

    RenderTexture Blank(RenderTexture picture)
    {
        painter.Clear(picture, default);
        return picture;
    }
}
