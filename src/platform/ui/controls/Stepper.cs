namespace Kestrum.Platform;

/// <summary>One of several options with an arrow on each side: clicks and the keys left and right go to its neighbours.</summary>
public sealed class Stepper : Control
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

    /// <summary>A click on it goes back; any other goes on.</summary>
    public Rect? Previous;

    /// <summary>Shows the value without telling anybody.</summary>
    public void SetQuietly(int newValue)
    {
        value = newValue;
        Show();
    }

    protected override void OnPressed(Pointer pointer) => Step(Previous?.OnScreen.Contains(pointer.Position) == true ? -1 : 1);

    protected internal override bool OnKey(InterfaceKey key, KeyModifiers modifiers)
    {
        if (key is not (InterfaceKey.Left or InterfaceKey.Right)) return false;
        Step(key == InterfaceKey.Right ? 1 : -1);
        return true;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    void Step(int by)
    {
        if (Options.Count > 0) Value = (value + by + Options.Count) % Options.Count;
    }

    void Show()
    {
        if (Label.IsAlive()) Label.Text = value >= 0 && value < Options.Count ? Options[value] : "";
    }
}
