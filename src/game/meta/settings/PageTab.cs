namespace Kestrum;

/// <summary>Shows its page while its toggle is on. The key that confirms leads onto it.</summary>
[Needs<Toggle>]
public sealed class PageTab : Component
{
    [MainField] public SceneObject page = null!;

    Toggle Toggle => Object.Get<Toggle>()!;

    protected override void OnEnabled()
    {
        Toggle.Changed.Add(Show);
        Toggle.PressedAgain.Add(Enter);
        Show(Toggle.IsOn);
    }

    protected override void OnDisabled()
    {
        Toggle.Changed.Remove(Show);
        Toggle.PressedAgain.Remove(Enter);
    }

    void Enter() => Stage.Interface.Focus.Enter(page);

    void Show(bool isOn) => page.Active = isOn;
}
