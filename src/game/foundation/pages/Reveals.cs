namespace Kestrum;

/// <summary>Shows something as long as the toggle beside it is on, such as the page of a tab.</summary>
[Needs<Toggle>]
public sealed class Reveals : Component
{
    [MainField] public SceneObject thing = null!;

    Toggle Toggle => Object.Get<Toggle>()!;

    protected override void OnEnabled()
    {
        Toggle.StateChanged += Apply;
        Apply();
    }

    protected override void OnDisabled() => Toggle.StateChanged -= Apply;

    void Apply()
    {
        if (thing.Active != Toggle.IsOn) thing.Active = Toggle.IsOn;
    }
}
