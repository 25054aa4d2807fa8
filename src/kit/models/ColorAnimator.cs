namespace Kestrum;

/// <summary>Fairy lights: each lamp fades to another colour of the list, again and again.</summary>
public sealed class ColorAnimator : Component
{
    [Authored] List<Color> colors = [];
    [Authored] List<ColorAnimItem> items = [];
    [Authored] float period = 1;
    [Authored] float colorLerpTime = 0.5f;

    Routine? animating;

    public void Animate()
    {
        Stop();
        animating = StartRoutine(Animating());
    }

    /// <summary>The colours stay as they are.</summary>
    public void Stop() => animating?.Stop();

    IEnumerator<Wait> Animating()
    {
        foreach (ColorAnimItem item in items) item.FetchColor();
        while (true)
        {
            foreach (ColorAnimItem item in items) item.nextColor = colors.Random();
            yield return Wait.Seconds(period);
            for (float elapsed = 0; elapsed < colorLerpTime; elapsed += Stage.Clock.FrameSeconds)
            {
                foreach (ColorAnimItem item in items) item.LerpToNext(elapsed / colorLerpTime);
                yield return Wait.Frame;
            }
            foreach (ColorAnimItem item in items) item.SetColor(item.nextColor);
        }
    }
}

/// <summary>One lamp: a part of a model that has its own colour.</summary>
[Needs<MeshView>]
public sealed class ColorAnimItem : Component
{
    /// <summary>The name of the slot.</summary>
    [MainField] public string material = "";
    [NotAuthored] public Color currentColor, nextColor;

    MaterialChange Change => Object.Get<MeshView>()!.Change(material);

    public void FetchColor() => currentColor = Change.Color ?? Color.White;
    public void LerpToNext(float t) => Change.Color = Color.Mix(currentColor, nextColor, Math.Clamp(t, 0, 1));
    public void SetColor(Color color) => Change.Color = currentColor = color;
}
