/*
 * Keeps an index and shows the option it points to as the label's text; setting Value also sends
 * Changed while running, SetQuietly does not.
 */
namespace Kestrum.Platform;

/// <summary>Shows one of several options.</summary>
public abstract class OptionControl : Control
{
    int value;

    public List<string> Options { get; set { field = value; Show(); } } = [];

    [MainField]
    public int Value
    {
        get => value;
        set
        {
            if (this.value == value) return;
            SetQuietly(value);
            if (IsRunning) Changed.Send(value);
        }
    }

    public Signal<int> Changed = new();

    public Label Label = null!;

    /// <summary>Shows the value without telling anybody.</summary>
    public void SetQuietly(int newValue)
    {
        value = newValue;
        Show();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    void Show()
    {
        // An index outside the list is kept and shows as empty text, so Value may be set before
        // Options.
        if (Label.IsAlive()) Label.Text = value >= 0 && value < Options.Count ? Options[value] : "";
    }
}
