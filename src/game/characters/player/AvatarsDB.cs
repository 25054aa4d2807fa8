namespace Kestrum;

/// <summary>The faces that a player can choose from.</summary>
public sealed class AvatarsDB : Asset, IChecked
{
    public List<Sprite> icons = [];

    /// <summary>The same people, as others see them at the wheel.</summary>
    public List<Template> drivers = [];

    /// <summary>As they walk in the street, while the player is somebody else.</summary>
    public List<Template> walkers = [];

    /// <summary>And as they see their own arms.</summary>
    public List<Color> skins = [];

    /// <summary>The nearest one for a number that has none.</summary>
    public Sprite LoadSprite(int index) => icons[Math.Clamp(index, 0, icons.Count - 1)];
    public Color SkinOf(int index) => skins[Math.Clamp(index, 0, skins.Count - 1)];
    public Template LoadDriver(int index) => drivers[Math.Clamp(index, 0, drivers.Count - 1)];

    /// <summary>Nobody meets himself, in other clothes either: another one of them walks there.</summary>
    public Template OtherThan(int index, Template person)
    {
        int self = Math.Clamp(index, 0, walkers.Count - 1);
        return person.Path.StartsWith(walkers[self].Path, StringComparison.Ordinal) ? walkers[(self + walkers.Count / 2) % walkers.Count] : person;
    }

    void IChecked.Check(Complaints complaints)
    {
        if (drivers.Count != icons.Count) complaints.Add(nameof(drivers), $"{icons.Count} faces need as many drivers");
        if (walkers.Count != icons.Count) complaints.Add(nameof(walkers), $"{icons.Count} faces need as many walkers");
        if (skins.Count != icons.Count) complaints.Add(nameof(skins), $"{icons.Count} faces need as many skins");
    }
}
