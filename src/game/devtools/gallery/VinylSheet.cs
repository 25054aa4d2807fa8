namespace Kestrum;

/// <summary>Fills a grid with all vinyls of the catalogue, in its order.</summary>
public sealed class VinylSheet : Component
{
    public VinylsDB vinyls = null!;

    /// <summary>Of those with one color, by category.</summary>
    public Dictionary<EVinylCategory, Color> colors = [];

    protected override void OnCreated()
    {
        vinyls.CacheToDict();
        foreach ((string id, VinylMetaData meta) in vinyls.vinylsData)
        {
            SceneObject cell = Object.AddChild(id);
            cell.Add<Rect>();
            cell.Add(new Image { Sprite = VinylsDB.LoadSprite(meta), Fit = PictureFit.Inside, Color = colors.GetValueOrDefault(meta.category, Color.White) });
        }
    }
}
