namespace Kestrum;

/// <summary>Switches one kind of motion of a vinyl on and off.</summary>
[Needs<Toggle>]
public sealed class AnimationToggle : Component
{
    [MainField] public DecalAnimationType type;

    public event Action<DecalAnimationType, bool>? Changed;

    Toggle Toggle => Object.Get<Toggle>()!;

    public void Show(bool isOn) => Toggle.SetQuietly(isOn);

    protected override void OnEnabled() => Toggle.Changed.Add(Tell);
    protected override void OnDisabled() => Toggle.Changed.Remove(Tell);

    void Tell(bool isOn) => Changed?.Invoke(type, isOn);
}
