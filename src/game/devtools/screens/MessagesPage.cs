/*
 * Wires each button to a sample of the messages, popups, curtains and fades that it shows. The
 * wiring is done in OnStarted, while OnEnabled sets the timer and the typed text going again
 * whenever the page comes back. Moves with two halves are chained: the second half is handed to
 * the first as its callback, so the order holds however long the first takes.
 */
namespace Kestrum;

/// <summary>Everything that speaks to the player or comes between two scenes.</summary>
public sealed class MessagesPage : ExtendedComponent
{
    [Authored] MyButton say = null!;
    [Authored] MyButton sayMore = null!;
    [Authored] MyButton ask = null!;
    [Authored] MyButton offer = null!;
    [Authored] MyButton door = null!;
    [Authored] MyButton film = null!;
    [Authored] MyButton dark = null!;
    [Authored] MyButton verdict = null!;
    [Authored] MyButton anywhere = null!;
    [Authored] DoubleTapButton twice = null!;
    [Authored] PopupWidget popup = null!;
    [Authored] MyButton buy = null!;
    [Authored] TextInputUI input = null!;
    [Authored] LoadingCurtain curtain = null!;
    [Authored] CinematicBordersUI borders = null!;
    [Authored] SlidingDarkPanel darkness = null!;
    [Authored] FadingText word = null!;
    [Authored] TextConsoleWidget console = null!;
    [Authored] DateTimeTimer timer = null!;
    [Authored] TextFiller typed = null!;

    protected override void OnStarted()
    {
        say.AddMainCallback(() => PlayerMessages.Self!.PrintLocalized(new PrintMsgArgs("screens_message")));
        sayMore.AddMainCallback(() => PlayerMessages.Self!.Print(new PrintMsgArgs(["screens_line_1", "screens_line_2", "screens_line_3"], "\n", 3, 1)));
        ask.AddMainCallback(() => input.Show(console.ShowText));
        offer.AddMainCallback(() =>
        {
            popup.Show(Stage.Content.Asset<Sprite>("ui/icons/gift"));
            popup.page.Show();
        });
        buy.AddMainCallback(popup.Close);
        curtain.Init();
        door.AddMainCallback(() => LoadingCurtain.Close(() => LoadingCurtain.Open(null)));
        film.AddMainCallback(() => borders.AnimateIn(() => Delay(() => borders.AnimateOut(null), 1)));
        dark.AddMainCallback(() => darkness.SlideCloseRL(() => darkness.SlideOpenRL(null)));
        anywhere.AddMainCallback(WaitForAnyPress);
        // The format rounds to whole units: a tap at 103.6 and 40.2 reads "104, 40".
        twice.OnDoubleTap += place => console.ShowText($"{place.X:0}, {place.Y:0}");
        verdict.AddMainCallback(() => word.PrintLocalizedAndFade("screens_perfect"));
    }

    void WaitForAnyPress()
    {
        // Each wait makes a button of its own, and that button's first press switches it off
        // again.
        InputBtn button = InputBtn.Create()!;
        button.On();
        button.Btn.OnDown += button.Off;
    }

    protected override void OnEnabled()
    {
        // Counted from the clock at this moment, so enabling the page again starts another full
        // five minutes.
        timer.BeginTiming(new DateTimeData(Stage.Clock.LocalTime.AddMinutes(5)));
        typed.AnimateText(RLM.Translate("screens_typed"), null);
    }
}
