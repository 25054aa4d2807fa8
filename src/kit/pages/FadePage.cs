namespace Kestrum;

/// <summary>A page that fades in and out.</summary>
public sealed class FadePage : Component
{
    /// <summary>Without one of its own choice, the one beside it.</summary>
    [Authored] FadeCurveAnimator? animator;

    FadeCurveAnimator Animator => animator ??= Object.GetOrAdd<FadeCurveAnimator>();

    public void On() => Object.Active = true;
    public void Off() => Object.Active = false;

    public void Show()
    {
        On();
        Animator.Object.Active = true;
        Animator.FadeIn(null);
    }

    /// <summary>On one that is not to be seen nothing happens, and nobody is called.</summary>
    public void Close(Action? callback) => Animator.FadeOut(hide: true, callback);
}
