namespace Kestrum;

/// <summary>One line in the list of what can be different about a car. While it is chosen, its page is there.</summary>
[Needs<Toggle>]
public sealed class TuningTab : Component
{
    const float RoomForNote = 12;

    [MainField] public TuningPage page = null!;

    /// <summary>Says why it cannot be chosen.</summary>
    public Label? note;

    /// <summary>Makes room for it.</summary>
    [Authored] Label name = null!;

    public bool CanOpen => Toggle.Interactable;
    public bool IsOpen => page.Object.Active;

    Toggle Toggle => Object.Get<Toggle>()!;

    public void Refresh(CarView car)
    {
        string? obstacle = page.ObstacleOf(car);
        Toggle.Interactable = obstacle == null;
        note?.Text = obstacle ?? "";
        // Set by hand, it would be gone with the next change of looks.
        Look look = name.Object.Get<Look>()!;
        look.Normal = new Appearance { Color = look.Normal.Color, Shift = obstacle == null ? null : new Vector2(0, RoomForNote) };
        if (look.IsRunning) look.Refresh();
    }

    public void Open()
    {
        Toggle.SetQuietly(true);
        Show(true);
        Stage.Interface.Focus.Take(Toggle);
    }

    /// <summary>Instead of the page that is open.</summary>
    public void GoTo()
    {
        Toggle.IsOn = true;
        Stage.Interface.Focus.Take(Toggle);
    }

    public void Close() => page.Object.Active = false;

    /// <summary>Whether the page had something to go back from.</summary>
    public bool StepBack() => page.StepBack();

    protected override void OnEnabled() => Toggle.Changed.Add(Show);
    protected override void OnDisabled() => Toggle.Changed.Remove(Show);

    void Show(bool isOn) => page.Object.Active = isOn;
}
