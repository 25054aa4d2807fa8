namespace Kestrum;

/// <summary>A place that has a name.</summary>
[Authored]
public sealed class PlaceOnMap : IChecked
{
    public string name = "";
    public Sprite icon = null!;

    /// <summary>To the east and to the north, in meters.</summary>
    public Vector2 at;

    void IChecked.Check(Complaints complaints) => RLM.CheckText(complaints, nameof(name), name);
}

/// <summary>Sign and name of a place on a map.</summary>
public sealed class MapPin : Component
{
    [Authored] Image icon = null!;
    [Authored] LocalizedTextPrinter text = null!;

    public void Show(PlaceOnMap place)
    {
        icon.Sprite = place.icon;
        text.TranslatePrintNow(place.name);
    }
}
