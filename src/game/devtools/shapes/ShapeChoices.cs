namespace Kestrum;

/// <summary>What shapes can wear and carry; see content/config/shapes.jsonc. The text of each is named after it: "shape_bricks".</summary>
public sealed class ShapeChoices : Asset, IChecked
{
    public const string File = "config/shapes";

    public Dictionary<string, Material> textures = [];

    /// <summary>Things that stand on a face, or hang on a wall.</summary>
    public Dictionary<string, Template> attachments = [];

    void IChecked.Check(Complaints complaints)
    {
        foreach (string name in textures.Keys.Concat(attachments.Keys)) RLM.CheckText(complaints, nameof(textures), $"shape_{name}");
    }
}
