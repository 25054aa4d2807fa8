namespace Kestrum;

/// <summary>A kind of help with its key. What costs much wants it to be held, so that nobody asks for that by mistake.</summary>
public abstract class HelpButton : Component, IEveryFrame
{
    const float Nod = 0.3f, NodSeconds = 0.3f;

    /// <summary>Whoever has more need not think of it.</summary>
    const int Few = 3;

    [Handed] readonly IWithPlayer world = null!;
    [Authored] MyButton btn = null!;
    [Authored] Label countText = null!;

    /// <summary>When there is nothing left a sponsor may have more.</summary>
    [Authored] SceneObject? adsIcon;
    [Authored] Image fillImage = null!;
    [Authored] KeyHint hint = null!;
    [Authored] LocalizedTextPrinter word = null!;

    /// <summary>Says that the key wants to be held; a click does it at once.</summary>
    [Authored] string holdWord = "";
    [Authored] Key key, padKey;
    [Authored] float holdSeconds;

    float held;
    (int Count, int Wait, int Language) shown = (int.MinValue, 0, 0);
    string usualWord = "";
    (string, bool, int) shownWord;
    bool isSpent, isTaken;

    protected HintsManager? Hints { get; private set; }

    /// <summary>The key that is still down has done something else.</summary>
    protected override void OnEnabled() => (isSpent, held) = (true, 0);

    public void Init(HintsManager hints)
    {
        Hints = hints;
        btn.OverrideMainCallback(Use);
    }

    /// <summary>How one calls for it: by its key, or else by the word that is touched.</summary>
    protected string Shown => Stage.Input.Device == InputDevice.Touch ? RLM.Translate(word.textIdOnAwake!) : hint.Shown;

    public virtual void EveryFrame(float seconds)
    {
        if (Hints == null) return;
        ShowCount();
        ShowWord();
        btn.SetColorInteractable(BusyWord != null || Hints.CanHelp && HasHelper);
        if (world.OpensScreens) ReadKey();
        fillImage.Fill = held > 0 && holdSeconds > 0 ? held / holdSeconds : Running;
    }

    /// <summary>Below 0 for endless.</summary>
    protected abstract int Count { get; }

    protected virtual bool HasHelper => Count != 0 || !Sponsors.OfferThemselves || Sponsors.HaveTime;

    /// <summary>Null for the usual one.</summary>
    protected virtual string? OtherWord => null;

    /// <summary>Why nobody comes just now; null when somebody would.</summary>
    protected virtual string? BusyWord => null;

    /// <summary>In seconds, until somebody comes again.</summary>
    protected virtual float Wait => 0;

    /// <summary>How much is left of the one in use, 0 to 1.</summary>
    protected abstract float Running { get; }

    /// <summary>Somebody else answers to a short press of the key.</summary>
    protected virtual bool IsForPress => false;

    /// <summary>It need not be held.</summary>
    protected virtual bool AnswersToPress => false;
    protected abstract void Use();

    void ShowCount()
    {
        (int Count, int Wait, int) now = (Count, (int)MathF.Ceiling(Wait), RLM.LanguageIndex);
        if (now == shown) return;
        bool isWaiting = now.Wait > 0, isSpent = !isWaiting && now.Count < shown.Count;
        shown = now;
        countText.Object.Active = isWaiting || now.Count is >= 0 and <= Few;
        countText.Text = isWaiting ? UIUtils.GetLimitAsStr(now.Wait) : RLM.TranslateInsert("help_left", now.Count.ToString(RLM.Culture));
        if (isSpent) countText.Transform.PunchScale(new Vector3(Nod), NodSeconds, swings: 1);
        if (!isWaiting) adsIcon?.Active = now.Count == 0 && Sponsors.OfferThemselves;
    }

    void ShowWord()
    {
        if (usualWord == "") usualWord = word.textIdOnAwake!;
        string now = BusyWord ?? OtherWord ?? usualWord;
        bool isToHold = BusyWord == null && holdSeconds > 0 && !AnswersToPress && Stage.Input.Device != InputDevice.Touch;
        if ((now, isToHold, RLM.LanguageIndex) == shownWord) return;
        shownWord = (now, isToHold, RLM.LanguageIndex);
        if (isToHold) word.TranslatePrintWithReplace(holdWord, RLM.Translate(now));
        else word.TranslatePrintNow(now);
    }

    void ReadKey()
    {
        bool isDown = Stage.Input.IsHeld(key) || Stage.Input.IsHeld(padKey);
        if (held == 0) isTaken = IsForPress;
        if (!isDown && held > 0 && !isTaken)
        {
            if (AnswersToPress) Use();
            else PlayerMessages.Self?.Print(new PrintMsgArgs(RLM.TranslateInsert("help_hold", hint.Shown), 2, 0));
        }
        held = isDown ? held + Stage.Clock.RealFrameSeconds : 0;
        if (!isDown) isSpent = false;
        if (isSpent) held = 0;
        if (!isDown || isSpent || held < holdSeconds) return;
        (isSpent, held) = (true, 0);
        Use();
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.click, loop: false);
    }
}
