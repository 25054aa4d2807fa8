namespace Kestrum;

/// <summary>Shows its page while its toggle is on.</summary>
[Needs<Toggle>]
public sealed class PageTab : Component
{
    [MainField] public SceneObject page = null!;

    Toggle Toggle => Object.Get<Toggle>()!;

    protected override void OnEnabled()
    {
        Toggle.Changed.Add(Show);
        Show(Toggle.IsOn);
    }

    protected override void OnDisabled() => Toggle.Changed.Remove(Show);

    void Show(bool isOn) => page.Active = isOn;
}
