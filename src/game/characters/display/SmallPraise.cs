namespace Kestrum;

/// <summary>One word for one small deed that went well: a tight part, a balanced wheel. It is gone before the next thing begins.</summary>
public sealed class SmallPraise : Component, ILateFrame
{
    const float BelowWords = 14; // pixels
    const float SecondsToRead = 1, SecondsALetter = 0.06f, Pop = 0.18f, PopSeconds = 0.3f;

    [Authored] FadeElement note = null!;
    [Authored] Label word = null!;
    [Authored] SoundID? sound;

    Routine? leaving;

    static SmallPraise? shown;

    /// <summary>Where nobody praises, nothing happens.</summary>
    public static void Say(string wordId)
    {
        if (shown.IsAlive()) shown.Show(RLM.Translate(wordId), 1);
    }

    /// <param name="number">Stands in the word.</param>
    public static void Say(string wordId, int number)
    {
        if (shown.IsAlive()) shown.Show(RLM.TranslateInsert(wordId, number.ToString(RLM.Culture)), 1);
    }

    /// <summary>What the thing does now, and how he did it.</summary>
    public static void SayBoth(string wordId, string howId)
    {
        if (shown.IsAlive()) shown.Show($"{RLM.Translate(wordId)} · {RLM.Translate(howId)}", 1);
    }

    /// <summary>Its own word, and how many there are still to come.</summary>
    public static void CountDown(string wordId, int left, float pitch)
    {
        if (shown.IsAlive()) shown.Show($"{RLM.Translate(wordId)} · {RLM.TranslateInsert("praise_left", left.ToString(RLM.Culture))}", pitch);
    }

    /// <summary>What somebody says stays readable.</summary>
    public void LateFrame(float seconds)
    {
        if (!note.Object.Active || note.Object.Get<Rect>() is not { Canvas.Scale: var scale } place) return;
        Area words = PlayerMessages.Self?.Place ?? default, own = place.OnScreen;
        float usual = own.Max.Y - place.Shift.Y * scale, free = words.Min.Y - BelowWords * scale;
        bool isOver = words.Size.Y > 0 && words.Max.X > own.Min.X && words.Min.X < own.Max.X && usual > free && usual - own.Size.Y < words.Max.Y;
        place.Shift = new Vector2(0, isOver ? (free - usual) / scale : 0);
    }

    protected override void OnEnabled() => shown = this;

    protected override void OnDisabled()
    {
        note.Off();
        if (shown == this) shown = null;
    }

    void Show(string words, float pitch)
    {
        note.FadeIn();
        word.Text = words;
        Stage.Tweens.Kill(note.Object);
        note.Transform.LocalScale = Vector3.One;
        note.Transform.PunchScale(new Vector3(Pop), PopSeconds, swings: 1);
        SoundManager.Inst?.Play(sound, loop: false, 1, pitch);
        leaving?.Stop();
        leaving = StartRoutine(Leave());
    }

    IEnumerator<Wait> Leave()
    {
        yield return Wait.RealSeconds(MathF.Max(SecondsToRead, word.Text.Length * SecondsALetter));
        note.FadeOutAndHide();
    }
}
