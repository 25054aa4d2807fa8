namespace Kestrum;

/// <summary>A switch that tells its owner only of what the player does, or of what is written to <see cref="State"/>.</summary>
[Needs<Toggle>]
public class SwitchBtn : Component
{
    /// <summary>Marks that it is off.</summary>
    public SceneObject? offObject;

    Toggle? toggle;

    public event Action<bool>? OnUpdated;

    [NotAuthored]
    public bool State
    {
        get => Toggle.IsOn;
        set
        {
            InitState(value);
            OnUpdated?.Invoke(value);
        }
    }

    /// <summary>Shows it without telling anybody.</summary>
    public void InitState(bool state)
    {
        Toggle.SetQuietly(state);
        ShowState(state);
    }

    protected override void OnEnabled()
    {
        Toggle.Changed.Add(OnClick);
        ShowState(State);
    }

    protected override void OnDisabled() => Toggle.Changed.Remove(OnClick);

    protected virtual void ShowState(bool state) => offObject?.Active = !state;

    Toggle Toggle => toggle ??= Object.Get<Toggle>()!;

    void OnClick(bool state)
    {
        ShowState(state);
        OnUpdated?.Invoke(state);
    }
}

/// <summary>A switch that tints an image, such as a lamp on the dashboard.</summary>
public sealed class ColorSwitchBtn : SwitchBtn
{
    public Image image = null!;
    public Color onColor, offColor;

    public void SetState(bool state) => InitState(state);

    protected override void ShowState(bool state)
    {
        base.ShowState(state);
        image.Color = state ? onColor : offColor;
    }
}
