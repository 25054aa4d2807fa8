namespace Kestrum;

/// <summary>One of the pieces that a <see cref="SmoothFadeAnimator"/> fades, and if asked, slides.</summary>
[Needs<CanvasGroup>]
public sealed class FadeAnimCell : CanvasComponent
{
    public bool doMove;
    public Vector2 inPosition, outPosition;
    [NotAuthored] public SmoothFadeAnimator? animator;

    CanvasGroup? canvasGroup;

    public CanvasGroup group => canvasGroup ??= Object.Get<CanvasGroup>()!;

    public void SetIn()
    {
        Object.Active = true;
        group.Alpha = 1;
        Rect.Place = inPosition;
    }

    public void SetOut()
    {
        group.Alpha = 0;
        Rect.Place = outPosition;
    }

    public void FadeIn()
    {
        Object.Active = true;
        Animator.Start(Animator.FadeInCell(this, 0));
    }

    public void FadeOut()
    {
        if (Object.ActiveInTree) Animator.Start(Animator.FadeOutCell(this, 0));
    }

    // Cells are used before their animator was ever switched on.
    SmoothFadeAnimator Animator => animator ??= Object.GetUpwards<SmoothFadeAnimator>(includeInactive: true)
        ?? throw new InvalidOperationException($"'{Object.Path}' has no SmoothFadeAnimator above it that fades it");
}
