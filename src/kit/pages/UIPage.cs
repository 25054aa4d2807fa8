namespace Kestrum;

/// <summary>A page that slides on and off the screen.</summary>
[Needs<SlideAnimator>]
public sealed class UIPage : Component
{
    SlideAnimator Animator => Object.Get<SlideAnimator>()!;

    public void On()
    {
        Object.Parent?.Active = true;
        Object.Active = true;
        Transform.LocalScale = Vector3.One;
    }

    public void Off() => Object.Active = false;

    public void Show()
    {
        On();
        Animator.SlideIn(null);
    }

    /// <summary>Leaves what is around it as it is.</summary>
    public void Show(Action callback) => Animator.SlideIn(callback);

    public void Close()
    {
        if (Object.ActiveInTree) Animator.SlideOut(Off);
        else Off();
    }

    public void CloseNow() => Off();
}
