namespace Kestrum;

/// <summary>What was painted on a car, for as long as there is that car. These pictures are large, so they go with it at once.</summary>
public sealed class PaintPictures : Component
{
    readonly List<RenderTexture> pictures = [];

    /// <summary>A blank one; the size is in pixels.</summary>
    public RenderTexture Make(int size)
    {
        var made = new RenderTexture { Width = size, Height = size };
        Stage.Drawing.Painter.Clear(made, default);
        pictures.Add(made);
        return made;
    }

    protected override void OnDestroyed()
    {
        foreach (RenderTexture picture in pictures) picture.Free();
    }
}
