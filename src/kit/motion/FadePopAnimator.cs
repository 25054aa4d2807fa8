namespace Kestrum;

/// <summary>Plays the opacity of everything below it along a curve, and keeps the player from clicking meanwhile.</summary>
[Needs<CanvasGroup>]
public sealed class FadePopAnimator : Component
{
    public float fadeTime;
    public bool controlBlockState = true;
    [Authored] Curve curve = Curve.Linear;

    /// <summary>Lies over what must not be clicked.</summary>
    [Authored] SceneObject? block;

    Routine? working;

    public void Animate()
    {
        if (controlBlockState) block?.Active = true;
        Stop();
        working = StartRoutine(Animating());
    }

    public void Stop() => working?.Stop();

    public IEnumerator<Wait> Animating()
    {
        CanvasGroup group = Object.Get<CanvasGroup>()!;
        return AnimationCoroutines.Over(Stage.Clock, fadeTime, share => group.Alpha = curve.Evaluate(share), () =>
        {
            if (controlBlockState) block?.Active = false;
        });
    }
}
