using System.Text;

namespace Kestrum;

/// <summary>Tells the player one thing after another: why a part does not fit, which tool is needed.</summary>
public sealed class PlayerMessages : CanvasComponent, IEveryFrame
{
    /// <summary>He reads beside his work.</summary>
    const float SecondsALetter = 0.06f;

    [Authored] bool dontSetSingleton;

    /// <summary>Two places for the panel; a screen chooses.</summary>
    [Authored] Rect? bottomPosition;
    [Authored] Rect? topPosition;

    /// <summary>For whoever carries something: up there nothing else is shown then.</summary>
    [Authored] Rect? overHands;
    [Authored] TextFiller textFiller = null!;
    [Authored] SceneObject bg = null!;

    /// <summary>Of the panel, like that of a speech bubble: to the left, to the right and behind him. An arrow in the text would look like a key.</summary>
    [Authored] SceneObject[] tails = [];

    readonly List<string> currentLocalizedLines = new(8);
    readonly Queue<PrintMsgArgs> messagesQueue = new(3);
    PrintMsgArgs currentData;
    bool isPrinting, isWaiting, isOverHands;
    float waitTime;

    /// <summary>The one that was switched on last; null where no screen has one.</summary>
    public static PlayerMessages? Self { get; private set; }

    /// <summary>While something lies over them, what was being said ends, and what comes waits.</summary>
    public static Func<bool> AreCovered { get; set; } = static () => false;

    /// <summary>While he has his eyes on a small thing, or reads what cannot wait, nobody talks over that. It waits until he looks up.</summary>
    public static Func<bool> MustSpeechWait { get; set; } = static () => false;

    /// <summary>In pixels from the lower border; 0 while it says nothing.</summary>
    public float Top => bg.ActiveInTree ? bg.Get<Rect>()!.OnScreen.Max.Y : 0;

    /// <summary>Where it stands on the screen; empty while it says nothing.</summary>
    public Area Place => bg.ActiveInTree ? bg.Get<Rect>()!.OnScreen : default;

    /// <summary>A text that is typed in a second, wherever there is a screen for it.</summary>
    public static void Say(string key, float showDuration = 2) => Self?.PrintLocalized(new PrintMsgArgs(key, showDuration, 1));

    /// <summary>As it stands, except for lines, which are always keys.</summary>
    public void Print(PrintMsgArgs args) => messagesQueue.Enqueue(args);

    public void PrintLocalized(PrintMsgArgs args)
    {
        args.msg = RLM.Translate(args.msg);
        Print(args);
    }

    /// <summary>"First: second".</summary>
    public void PrintLocalized(PrintMsgArgs args, PrintMsgArgs args2)
    {
        args.msg = $"{RLM.Translate(args.msg)}: {RLM.Translate(args2.msg)}";
        Print(args);
    }

    /// <summary>Before all others, and for as long as it is true and takes to be read.</summary>
    public void KeepSaying(PrintMsgArgs args)
    {
        if (bg.Active && currentData.msg == args.msg) waitTime = TimeFor(args);
        else if (!messagesQueue.TryPeek(out PrintMsgArgs next) || next.msg != args.msg)
        {
            ClearQueueAndView();
            Print(args);
        }
    }

    /// <summary>For a message that must not wait for others.</summary>
    public void ClearQueueAndView()
    {
        ClearQueue();
        currentData = default;
        EndMessage();
    }

    /// <summary>Whoever goes on with his work needs no help any longer, and still hears who talks to him.</summary>
    public void EndHelp()
    {
        for (int left = messagesQueue.Count; left > 0; left--)
            if (messagesQueue.Dequeue() is { isSpoken: true } spoken)
                messagesQueue.Enqueue(spoken);
        if (bg.Active && !currentData.isSpoken) EndMessage();
    }

    /// <summary>It stands where the player looks by now.</summary>
    public void StopSaying(string words)
    {
        if (bg.Active && currentData.msg == words) EndMessage();
    }

    public void ClearQueue() => messagesQueue.Clear();

    public void Hide()
    {
        HideBG();
        textFiller.StopAndPrintFull("");
        isPrinting = false;
    }

    public void ShowBG() => bg.Active = true;
    public void HideBG() => bg.Active = false;
    public void SetTopPosition() => MoveTo(topPosition);

    public void SetBottomPosition()
    {
        isOverHands = false;
        MoveTo(bottomPosition);
    }

    /// <summary>Below, it would lie on what he carries. What he still reads stays where it is when he has put that down.</summary>
    public void KeepOffHands(bool areFull)
    {
        if (areFull == isOverHands || !areFull && bg.Active) return;
        isOverHands = areFull;
        MoveTo(areFull ? overHands : bottomPosition);
    }

    public void SetTextColor(string color) => textFiller.SetTextColor(color);
    public void StartWaitingDisplayTime() => isWaiting = true;

    public bool IsAvailable() => messagesQueue.Count == 0 && (!bg.Active && !isWaiting || currentData.msg is null or "");

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (!dontSetSingleton) Self = this;
        isPrinting = false;
        textFiller.SetText("");
        HideBG();
        RLM.OnUpdateAllTexts += OnUpdatedLanguage;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (Self == this) Self = null;
        isPrinting = false;
        currentLocalizedLines.Clear();
        RLM.OnUpdateAllTexts -= OnUpdatedLanguage;
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (AreCovered())
        {
            if (bg.Active) EndMessage();
        }
        else if (currentData.isStillTrue?.Invoke() == false) EndMessage();
        else if (bg.Active && currentData.isSpoken && MustSpeechWait()) BreakOff();
        else if (isWaiting)
        {
            PointAtSpeaker();
            waitTime -= Stage.Clock.RealFrameSeconds;
            if (waitTime <= 0) EndMessage();
        }
        else if (!isPrinting && TryTakeNext(out PrintMsgArgs next) && next.isStillTrue?.Invoke() != false) Show(next);
    }

    bool TryTakeNext(out PrintMsgArgs next)
    {
        if (!MustSpeechWait()) return messagesQueue.TryDequeue(out next);
        next = default;
        bool isFound = false;
        for (int left = messagesQueue.Count; left > 0; left--)
        {
            PrintMsgArgs one = messagesQueue.Dequeue();
            if (isFound || one.isSpoken) messagesQueue.Enqueue(one);
            else (next, isFound) = (one, true);
        }
        return isFound;
    }

    /// <summary>What he could not read yet is said again, before all else.</summary>
    void BreakOff()
    {
        PrintMsgArgs said = currentData;
        bool isRead = !isPrinting && waitTime < TimeFor(said) / 2;
        EndMessage();
        if (isRead) return;
        messagesQueue.Enqueue(said);
        for (int others = messagesQueue.Count - 1; others > 0; others--) messagesQueue.Enqueue(messagesQueue.Dequeue());
    }

    void Show(PrintMsgArgs args)
    {
        currentData = args;
        currentLocalizedLines.Clear();
        if (args.lines is { Count: > 0 }) currentLocalizedLines.AddRange(args.lines);
        string text = currentLocalizedLines.Count > 0 ? JoinedLines() : args.msg;
        waitTime = TimeFor(args with { msg = text });
        PointAtSpeaker();
        ShowBG();

        if (args.printTime <= 0 || string.IsNullOrEmpty(text))
        {
            textFiller.StopAndPrintFull(text ?? "");
            OnPrinted();
            return;
        }
        isPrinting = true;
        textFiller.AnimateText(text, OnPrinted);
    }

    void PointAtSpeaker()
    {
        ESpeaksFrom side = currentData.from?.Invoke() ?? ESpeaksFrom.Ahead;
        for (int i = 0; i < tails.Length; i++)
            if (tails[i].Active != (i + 1 == (int)side))
                tails[i].Active = !tails[i].Active;
    }

    static float TimeFor(PrintMsgArgs args) => args.showDuration > 0 ? MathF.Max(args.showDuration, (args.msg?.Length ?? 0) * SecondsALetter) : 0;

    void OnPrinted()
    {
        isPrinting = false;
        if (waitTime > 0) StartWaitingDisplayTime();
    }

    void EndMessage()
    {
        (isWaiting, isPrinting, waitTime, currentData.isStillTrue, currentData.from) = (false, false, 0, null, null);
        currentLocalizedLines.Clear();
        textFiller.StopAndPrintFull("");
        HideBG();
    }

    void OnUpdatedLanguage(int language)
    {
        if (currentLocalizedLines.Count > 0) textFiller.SetText(JoinedLines());
    }

    string JoinedLines()
    {
        var text = new StringBuilder();
        for (int i = 0; i < currentLocalizedLines.Count; i++)
        {
            if (i > 1) text.Append(currentData.lineSeprator);
            text.Append(RLM.Translate(currentLocalizedLines[i]));
            if (i == 0) text.Append('\n');
        }
        return text.ToString();
    }

    void MoveTo(Rect? place)
    {
        if (place == null) return;
        (Rect.Pivot, Rect.AnchorMin, Rect.AnchorMax, Rect.Position) = (place.Pivot, place.AnchorMin, place.AnchorMax, place.Position);
    }
}
