namespace Kestrum;

/// <summary>The faces that a player can choose from.</summary>
public sealed class AvatarsDB : Asset, IChecked
{
    public List<Sprite> icons = [];

    /// <summary>The same people, as others see them at the wheel.</summary>
    public List<Template> drivers = [];

    /// <summary>As they walk in the street, while the player is somebody else.</summary>
    public List<Template> walkers = [];

    /// <summary>Their likes in Old Harbor, since nobody is in two places on one evening.</summary>
    public List<Template> townspeople = [];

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
        if (!person.Path.StartsWith(walkers[self].Path, StringComparison.Ordinal)) return person;
        List<Template> others = townspeople.Contains(person) ? townspeople : walkers;
        return others[(self + others.Count / 2) % others.Count];
    }

    void IChecked.Check(Complaints complaints)
    {
        if (drivers.Count != icons.Count) complaints.Add(nameof(drivers), $"{icons.Count} faces need as many drivers");
        if (walkers.Count != icons.Count) complaints.Add(nameof(walkers), $"{icons.Count} faces need as many walkers");
        if (townspeople.Count != icons.Count) complaints.Add(nameof(townspeople), $"{icons.Count} faces need as many townspeople");
        if (skins.Count != icons.Count) complaints.Add(nameof(skins), $"{icons.Count} faces need as many skins");
    }
}
