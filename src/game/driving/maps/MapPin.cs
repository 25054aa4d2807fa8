namespace Kestrum;

/// <summary>A place that has a name.</summary>
[Authored]
public sealed class PlaceOnMap : IChecked
{
    public string name = "";
    public Sprite icon = null!;

    /// <summary>To the east and to the north, in meters.</summary>
    public Vector2 at;

    /// <summary>Whoever has run dry is fetched there, even for the first time.</summary>
    public bool hasFuel;

    public Vector3 Place => new(at.X, 0, at.Y);

    void IChecked.Check(Complaints complaints) => RLM.CheckText(complaints, nameof(name), name);
}

/// <summary>Sign and name of a place on a map, and who is there.</summary>
public sealed class MapPin : Component
{
    [Authored] Image icon = null!;
    [Authored] LocalizedTextPrinter text = null!;
    [Authored] Label people = null!;
    [Authored] Sprite unknown = null!;
    [Authored] Color known, strange;

    public MyButton button = null!;

    [NotAuthored] public PlaceOnMap Shown { get; set; } = null!;

    public void Show(bool isKnown)
    {
        (icon.Sprite, icon.Color) = isKnown ? (Shown.icon, known) : (unknown, strange);
        text.TranslatePrintNow(Shown.name);
    }

    /// <summary>One name a line.</summary>
    public void ShowPeople(string names) => people.Text = names;
}
