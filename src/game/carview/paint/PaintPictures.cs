namespace Kestrum;

/// <summary>What was painted on a car, for as long as there is that car. These pictures are large, so they go with it at once.</summary>
public sealed class PaintPictures : Component
{
    readonly List<PaintPicture> pictures = [];

    /// <summary>A blank one; the size is in pixels.</summary>
    public PaintPicture Make(int size)
    {
        var made = new PaintPicture(Stage.Drawing.Painter, size);
        pictures.Add(made);
        return made;
    }

    protected override void OnDestroyed()
    {
        foreach (PaintPicture picture in pictures) picture.Free();
    }
}
