namespace Kestrum;

/// <summary>Somebody in town says something, and the player answers. While a line is still being said, any key finishes it; then the answers are there.</summary>
public sealed class DialogueUI : Component, IEveryFrame
{
    const float UntilKeys = 0.2f;

    [Handed] readonly IWithCar world = null!;

    /// <summary>Seconds: until a press can be an answer to what he sees, for who has heard the line out and for who may still be tapping on to hear the rest.</summary>
    const float UntilSeen = 0.2f, TapsOn = 0.33f;

    /// <summary>Where a line has no answers beside it.</summary>
    const float WidthAlone = 1180;

    [Authored] Image portrait = null!;
    [Authored] Rect speech = null!;
    [Authored] Label title = null!;
    [Authored] TextFiller textFiller = null!;
    [Authored] List<MyButton> buttons = [];
    [Authored] List<Label> answers = [];

    /// <summary>On each answer, the key for it.</summary>
    [Authored] List<SceneObject> numbers = [];
    [Authored] MyButton defaultActionBtn = null!;
    [Authored] LocalizedTextPrinter defaultWord = null!;

    /// <summary>Tells the key for an answer. Where there is none, the button does.</summary>
    [Authored] CanvasGroup chooses = null!;
    [Authored] FadeElement fade = null!;

    /// <summary>What else can be had from him.</summary>
    [Authored] SceneObject sideButtons = null!;
    [Authored] MyButton btnWatchAd = null!, btnShop = null!, btnFuel = null!, btnOil = null!, btnAntifreeze = null!, btnWashingFluid = null!;

    Conversation? talk;
    Action<NpcTalkNode>? said;
    Action<List<CoreAction>>? decided;
    Action? exitCallback;
    bool isPrinted, isMarked, isCutShort;
    float width;
    double takesKeysFrom, marksFrom;

    public bool IsOpen => talk != null;

    /// <summary>The talk must have begun. Who shows it hears of each line, of what the words set going, and once of the end, however that came.</summary>
    /// <param name="isFaceShown">Whoever stands before him in person needs no portrait.</param>
    public void Show(Conversation talk, NpcController speaker, bool isFaceShown, Action<NpcTalkNode> said, Action<List<CoreAction>> decided, Action exitCallback)
    {
        (this.talk, this.said, this.decided, this.exitCallback) = (talk, said, decided, exitCallback);
        portrait.Sprite = speaker.config.portrait;
        speech.Position = speech.Position with { X = (portrait.Object.Parent!.Active = portrait.Sprite != null && !isFaceShown) ? 0 : -CareerDialogueUI.BesidePortrait };
        title.Text = RLM.Translate(speaker.ShownName);
        HideAllSideButtons();
        takesKeysFrom = Stage.Clock.RealSeconds + UntilKeys;
        Object.Active = true;
        fade.FadeIn();
        ShowNPCNode();
    }

    public void HideAllSideButtons() => sideButtons.Active = false;

    public void ShowLiquidPurchaseButtons(Action<ECarLiquidType> callbackLiquid)
    {
        ShowSideButtons(liquids: true);
        btnFuel.OverrideMainCallback(() => callbackLiquid(ECarLiquidType.Fuel));
        btnOil.OverrideMainCallback(() => callbackLiquid(ECarLiquidType.Oil));
        btnAntifreeze.OverrideMainCallback(() => callbackLiquid(ECarLiquidType.AntiFreeze));
        btnWashingFluid.OverrideMainCallback(() => callbackLiquid(ECarLiquidType.WashingFluid));
    }

    public void ShowStationButtons(Action callbackAd, Action callbackShop)
    {
        ShowSideButtons(liquids: false);
        btnWatchAd.OverrideMainCallback(callbackAd);
        btnShop.OverrideMainCallback(callbackShop);
    }

    /// <summary>The player has heard enough, or all.</summary>
    public void Leave()
    {
        if (talk == null) return;
        talk = null;
        textFiller.StopFilling();
        if (Object.ActiveInTree) fade.FadeOutAndHide();
        exitCallback?.Invoke();
    }

    /// <summary>Whatever is next: the rest of the line, the answer that is marked, or the next line.</summary>
    public void Confirm()
    {
        // The press that began the talk arrives here as well.
        if (Stage.Clock.RealSeconds < takesKeysFrom) return;
        if (defaultActionBtn.Object.Active) GoOn();
        else if (!isMarked) Hesitate();
        else (Stage.Interface.Focus.Control as Button)?.Click();
    }

    /// <summary>For a finger on the words; an answer wants to be touched itself.</summary>
    public void HearOn()
    {
        if (Stage.Clock.RealSeconds >= takesKeysFrom && defaultActionBtn.Object.Active) GoOn();
    }

    public void EveryFrame(float seconds)
    {
        if (talk == null || !isPrinted || !Stage.Interface.Focus.Hears) return;
        NoticeMark(talk);
        for (int i = 0; i < talk.Answers.Count && i < buttons.Count; i++)
            if (Stage.Input.WasPressed(Key.Digit1 + i) && !talk.WasGiven(talk.Answers[i]))
            {
                Answer(talk.Answers[i]);
                return;
            }
    }

    protected override void OnStarted()
    {
        defaultActionBtn.AddMainCallback(GoOn);
        for (int i = 0; i < buttons.Count; i++)
        {
            int answer = i;
            buttons[i].AddMainCallback(() => ResponseBtnCallback(answer));
        }
    }

    // Whatever took it off the screen, whoever waits for the end must hear of it.
    protected override void OnDisabled() => Leave();

    void ShowNPCNode()
    {
        if (talk?.Line is not { } line)
        {
            Leave();
            return;
        }
        isPrinted = isCutShort = false;
        Rect words = textFiller.Object.Get<Rect>()!;
        if (width == 0) width = words.Size.X;
        words.Size = words.Size with { X = (talk.Answers.Count == 0 ? WidthAlone : width) - speech.Position.X };
        foreach (MyButton button in buttons) button.Off();
        ShowDefault("next");
        textFiller.AnimateText(RLM.Translate(line.LineFor(world.mainCarView)), OnPrinted);
        said?.Invoke(line);
        if (line.actions.Count > 0) decided?.Invoke(line.actions);
    }

    void OnPrinted()
    {
        isPrinted = true;
        if (talk == null) return;
        if (talk.Answers.Count == 0)
        {
            ShowDefault(talk.GoesOn ? "next" : "exit");
            return;
        }
        defaultActionBtn.Off();
        for (int i = 0; i < talk.Answers.Count && i < buttons.Count; i++)
        {
            answers[i].Text = RLM.Translate(talk.Answers[i].LineFor(world.mainCarView));
            numbers[i].Active = Stage.Input.Device == InputDevice.Keyboard;
            buttons[i].On();
            buttons[i].SetInteractable(!talk.WasGiven(talk.Answers[i]));
        }
        chooses.Alpha = 1;
        isMarked = false;
        marksFrom = Stage.Clock.RealSeconds + (isCutShort ? TapsOn : UntilSeen);
    }

    /// <summary>A press may have been meant for the words: an answer is lit when he can have seen them, and from then on keys take it. Whoever clicks beside them all finds it lit again.</summary>
    void NoticeMark(Conversation talk)
    {
        if (talk.Answers.Count == 0) return;
        Focus focus = Stage.Interface.Focus;
        if (focus.Control?.Object.GetUpwards<DialogueUI>() != this)
        {
            if (Stage.Input.WasPressed(Key.Enter) || Stage.Input.WasPressed(Key.PadEnter) || Stage.Input.WasPressed(Key.South)) Hesitate();
            if (Stage.Clock.RealSeconds < marksFrom) return;
            focus.Take(buttons[FirstOf(talk)].Object.Get<Button>());
        }
        isMarked = true;
    }

    static int FirstOf(Conversation talk) => talk.Answers.FindIndex(answer => !talk.WasGiven(answer));

    void Hesitate() => marksFrom = Math.Max(marksFrom, Stage.Clock.RealSeconds + TapsOn);

    void GoOn()
    {
        if (talk == null) return;
        if (!isPrinted)
        {
            isCutShort = true;
            textFiller.StopAndPrintFull();
            OnPrinted();
            return;
        }
        talk.GoOn();
        ShowNPCNode();
    }

    void ResponseBtnCallback(int index)
    {
        if (index < talk?.Answers.Count) Answer(talk.Answers[index]);
    }

    void Answer(PlayerTalkNode answer)
    {
        talk!.Answer(answer);
        if (answer.actions.Count > 0) decided?.Invoke(answer.actions);
        ShowNPCNode();
    }

    void ShowDefault(string word)
    {
        defaultWord.TranslatePrintNow(word);
        chooses.Alpha = 0;
        defaultActionBtn.On();
        Stage.Interface.Focus.Take(defaultActionBtn.Object.Get<Button>());
    }

    void ShowSideButtons(bool liquids)
    {
        sideButtons.Active = true;
        btnShop.Object.Active = !liquids;
        btnWatchAd.Object.Active = !liquids && Sponsors.OfferThemselves;
        btnFuel.Object.Active = btnOil.Object.Active = btnAntifreeze.Object.Active = btnWashingFluid.Object.Active = liquids;
    }
}
