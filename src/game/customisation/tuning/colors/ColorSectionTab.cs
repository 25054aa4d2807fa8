namespace Kestrum;

/// <summary>Chooses which part of the body gets the color.</summary>
[Needs<Toggle>]
public sealed class ColorSectionTab : Component
{
    /// <summary>They are painted alike.</summary>
    [MainField] public List<EColorSection> sections = [];

    /// <summary>From where one sees it; zero leaves the player's view.</summary>
    public Vector4 view;

    public event Action<ColorSectionTab>? Chosen;

    Toggle Toggle => Object.Get<Toggle>()!;

    public void Open()
    {
        Toggle.SetQuietly(true);
        Chosen?.Invoke(this);
    }

    protected override void OnEnabled() => Toggle.Changed.Add(OnToggle);
    protected override void OnDisabled() => Toggle.Changed.Remove(OnToggle);

    void OnToggle(bool isOn)
    {
        if (isOn) Chosen?.Invoke(this);
    }
}
