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

    /// <summary>Bright for a place that one can go to, dark and small for one that waits.</summary>
    [Authored] SceneObject open = null!, closed = null!;

    public MyButton button = null!;

    [NotAuthored] public PlaceOnMap Shown { get; set; } = null!;

    public void Show(bool isKnown)
    {
        (open.Active, closed.Active) = (isKnown, !isKnown);
        icon.Sprite = Shown.icon;
        text.TranslatePrintNow(Shown.name);
    }

    /// <summary>One name a line.</summary>
    public void ShowPeople(string names)
    {
        people.Text = names;
        people.Object.Active = names != "";
    }
}
