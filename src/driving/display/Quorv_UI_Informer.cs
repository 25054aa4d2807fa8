namespace Kestrum;

/// <summary>A short message to the driver, which goes by itself.</summary>
public sealed class Quorv_UI_Informer : Component, IEveryFrame
{
    const float FadeSeconds = 0.3f;

    /// <summary>Whoever drives reads between two looks at the road.</summary>
    const float SecondsALetter = 0.075f;

    public Label informerText = null!;
    public CanvasGroup cGroup = null!;

    /// <summary>Seconds that a short one stays.</summary>
    public float timer = 3;
    [NotAuthored] public float time;
    float whole;

    /// <summary>A driver has something to read.</summary>
    [field: ThreadStatic] public static bool IsTelling { get; private set; }

    /// <summary>A new one takes the place of the last.</summary>
    public void Display(string text)
    {
        informerText.Text = text;
        time = whole = MathF.Max(timer, text.Length * SecondsALetter);
        cGroup.Object.Active = IsTelling = true;
    }

    protected override void OnEnabled() => Quorv_Events.OnQuorvUIInformer += Display;
    protected override void OnDisabled()
    {
        Quorv_Events.OnQuorvUIInformer -= Display;
        IsTelling = false;
    }

    public void EveryFrame(float seconds)
    {
        if (!cGroup.Object.Active) return;
        time = MathF.Max(time - seconds, 0);
        cGroup.Alpha = MathF.Min(MathF.Min(time, whole - time) / FadeSeconds, 1);
        if (time == 0) cGroup.Object.Active = IsTelling = false;
    }
}
