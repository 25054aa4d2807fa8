namespace Kestrum;

/// <summary>A place that has a name.</summary>
[Authored]
public sealed class PlaceOnMap : IChecked
{
    public string name = "";
    public Sprite icon = null!;

    /// <summary>To the east and to the north, in meters.</summary>
    public Vector2 at;

    /// <summary>On which side of its sign its name stands: below some lies another place.</summary>
    public Anchor named = Anchor.Bottom;

    /// <summary>Whoever has run dry is fetched there, even for the first time.</summary>
    public bool hasFuel;

    /// <summary>He lives here, and getting here is no news.</summary>
    public bool isHome;

    /// <summary>The scene that the road leads to from there: it is that place, and not the end of this map.</summary>
    public string liesIn = "";

    public Vector3 Place => new(at.X, 0, at.Y);

    void IChecked.Check(Complaints complaints) => RLM.CheckText(complaints, nameof(name), name);
}

/// <summary>Sign and name of a place on a map, and who is there.</summary>
public sealed class MapPin : Component
{
    const float FromSign = 4;

    [Authored] Image icon = null!;
    [Authored] LocalizedTextPrinter text = null!;
    [Authored] Label people = null!;
    [Authored] Rect words = null!;

    /// <summary>Bright for a place that one can go to, dark and small for one that waits.</summary>
    [Authored] SceneObject open = null!, closed = null!;

    public MyButton button = null!;

    [NotAuthored] public PlaceOnMap Shown { get; set; } = null!;

    public void Show(bool isKnown)
    {
        (open.Active, closed.Active) = (isKnown, !isKnown);
        icon.Sprite = Shown.icon;
        text.TranslatePrintNow(Shown.name);
        Vector2 way = Shown.named switch { Anchor.Right => Vector2.UnitX, Anchor.Top => Vector2.UnitY, _ => -Vector2.UnitY };
        (words.Anchor, words.Pivot, words.Position) = (Shown.named, (Vector2.One - way) / 2, way * FromSign);
    }

    /// <summary>One name a line.</summary>
    public void ShowPeople(string names)
    {
        people.Text = names;
        people.Object.Active = names != "";
    }
}
