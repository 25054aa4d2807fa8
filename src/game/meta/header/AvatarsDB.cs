namespace Kestrum;

/// <summary>The faces that a player can choose from.</summary>
public sealed class AvatarsDB : Asset
{
    [MainField] public List<Sprite> icons = [];

    /// <summary>The nearest one for a number that has none.</summary>
    public Sprite LoadSprite(int index) => icons[Math.Clamp(index, 0, icons.Count - 1)];
}
