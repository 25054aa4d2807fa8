/*
 * Runs the lights and the text before a race. Show clears everything and brings the panel back,
 * each Next lights one more lamp, and ShowLastAfter waits, gives the signal, calls back and slides
 * the panel out. The field index is the step reached, -1 before the first Next, and only Show sets
 * it back, so a new countdown has to begin there.
 */
namespace Kestrum;

/// <summary>3, 2, 1, and off they go.</summary>
public sealed class RaceCountdownUI : Component
{
    const int LastIndex = 3;

    /// <summary>The three lights and the signal, and what each step says.</summary>
    public List<Image> lights = [];
    public List<string> signs = ["3", "2", "1", ""];
    public Label sign = null!;
    public Color waiting, ready, go;
    public SlideElement slideElement = null!;
    public float timeStay = 0.7f;

    Routine? animating;
    int index = -1;

    public void Show()
    {
        animating?.Stop();
        index = -1;
        Light(0, waiting);
        Object.Active = true;
        slideElement.SetOutPos();
    }

    public void Hide() => Object.Active = false;

    /// <summary>One more light.</summary>
    public void Next()
    {
        // Stops at step 2: the last sign belongs to ShowLast, and further calls neither light nor
        // sound.
        if (index >= LastIndex - 1) return;
        Object.Active = true;
        index++;
        if (index == 0) slideElement.GoIn();
        sign.Text = signs[index];
        sign.Object.Active = true;
        Light(index + 1, ready);
        Play(SoundManager.Inst?.Clips?.raceLight);
    }

    /// <summary>The callback comes with the signal.</summary>
    public void ShowLastAfter(float delay, Action? callback)
    {
        // A signal still waiting is dropped, and its callback with it.
        animating?.Stop();
        animating = StartRoutine(ShowLast(delay, callback));
    }

    IEnumerator<Wait> ShowLast(float delay, Action? callback)
    {
        yield return Wait.Seconds(delay);
        sign.Text = signs[LastIndex];
        sign.Object.Active = sign.Text != "";
        Light(lights.Count, go);
        Play(SoundManager.Inst?.Clips?.raceGo);
        // Called before the stay, so the race can begin while the panel is still in sight.
        callback?.Invoke();
        yield return Wait.Seconds(timeStay);
        slideElement.GoOut();
    }

    static void Play(SoundID? sound) => SoundManager.Inst?.Play(sound, loop: false);

    void Light(int count, Color color)
    {
        // Lamps from count on get the waiting colour, so a count of 0 clears the row.
        for (int i = 0; i < lights.Count; i++) lights[i].Color = i < count ? color : waiting;
    }
}
