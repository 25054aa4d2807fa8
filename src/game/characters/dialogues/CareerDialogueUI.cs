namespace Kestrum;

/// <summary>Somebody talks and the player listens, line by line, back and forth, or not at all.</summary>
public sealed class CareerDialogueUI : Component
{
    /// <summary>What the portrait takes of the panel.</summary>
    public const float BesidePortrait = 280;

    [Authored] Image characterIcon = null!;
    [Authored] Rect speech = null!;
    [Authored] Label characterName = null!;
    [Authored] TextFiller textFiller = null!;
    [Authored] LocalizedTextPrinter nextWord = null!;
    [Authored] MyButton nextBtn = null!, skipBtn = null!;
    [Authored] FadeElement fade = null!;
    [Authored] Narrator voice = null!;

    readonly List<(CharacterDialogue Speaker, string Line)> lines = [];
    string? about;
    Action? _callback;
    bool _msgPrinted, isSomebodyThere;

    /// <summary>Counted over all speakers.</summary>
    public int LineIndex { get; private set; }

    /// <summary>The key of what is being said.</summary>
    public string Line => lines[LineIndex].Line;

    public bool IsTalking { get; private set; }

    /// <summary>Whoever stands before the player in person needs no portrait.</summary>
    [NotAuthored]
    public bool IsFaceShown
    {
        get;
        set
        {
            field = value;
            ShowPortrait();
        }
    }

    /// <summary>To the last line, and not skipped.</summary>
    public bool WasHeardOut { get; private set; }

    /// <param name="isSomebodyThere">Then he speaks with his own mouth.</param>
    /// <param name="about">Stands in the lines as &lt;val&gt;; those are not said when there is no such thing.</param>
    public void ShowDialogue(LevelDialogueData data, Action? onCompleted, bool isSomebodyThere = false, string? about = null)
    {
        (this.isSomebodyThere, this.about) = (isSomebodyThere, about);
        lines.Clear();
        foreach (CharacterDialogue speaker in data.characterDialogues)
            foreach (string line in speaker.lines)
                if (about != null || !RLM.Translate(line).Contains("<val>"))
                    lines.Add((speaker, line));
        if (lines.Count == 0)
        {
            Clog.LogError("NO DIALOGUE DATA");
            onCompleted?.Invoke();
            return;
        }
        (IsTalking, WasHeardOut, _callback, LineIndex, IsFaceShown) = (true, false, onCompleted, 0, false);
        WorldState.Block(this, EBlocked.Dialogue);
        SoundManager.Inst?.SuppressMusic(true);
        Object.Active = true;
        fade.FadeIn();
        PrintCurrent();
    }

    /// <summary>First the whole line, then the next one.</summary>
    public void Next()
    {
        if (!_msgPrinted)
        {
            textFiller.StopAndPrintFull();
            OnPrinted();
        }
        else if (LineIndex == lines.Count - 1)
        {
            WasHeardOut = true;
            Finish();
        }
        else
        {
            LineIndex++;
            PrintCurrent();
        }
    }

    public void Finish()
    {
        if (!IsTalking) return;
        IsTalking = false;
        WorldState.LetGo(this);
        voice.Stop();
        SoundManager.Inst?.SuppressMusic(false);
        fade.FadeOutAndHide();
        _callback?.Invoke();
    }

    protected override void OnStarted()
    {
        nextBtn.AddMainCallback(Next);
        skipBtn.AddMainCallback(Finish);
    }

    // Whatever took it off the screen, whoever waits for the end must hear of it.
    protected override void OnDisabled() => Finish();

    void ShowPortrait()
    {
        bool isShown = characterIcon.Object.Parent!.Active = characterIcon.Sprite != null && !IsFaceShown;
        speech.Position = speech.Position with { X = isShown ? 0 : -BesidePortrait };
    }

    void PrintCurrent()
    {
        (CharacterDialogue speaker, string line) = lines[LineIndex];
        (characterIcon.Sprite, characterName.Text) = (speaker.characterSprite, RLM.Translate(speaker.characterName));
        ShowPortrait();
        nextWord.TranslatePrintNow("dialogue_next");
        _msgPrinted = false;
        if (!isSomebodyThere) voice.Say(speaker.characterName, line);
        textFiller.AnimateText(RLM.TranslateInsert(line, about), OnPrinted);
    }

    /// <summary>Only now a press closes the last line, and says so.</summary>
    void OnPrinted()
    {
        _msgPrinted = true;
        if (LineIndex == lines.Count - 1) nextWord.TranslatePrintNow("dialogue_done");
    }
}
