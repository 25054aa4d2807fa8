namespace Kestrum;

/// <summary>
/// The ball is in: the town claps, somebody looks at the car that did it, and right after that the player reads how he did and
/// says where to now. Until then his car stands by itself, and all other news wait.
/// </summary>
public sealed class RoundEnd : Component
{
    const float Arrives = 1.8f, Brakes = 0.6f; // seconds; of the pedal, since a harder one means reverse

    [Handed] readonly GameWorld world = null!;

    /// <summary>His place, in the moment in which he gets it.</summary>
    public RaceMoment verdict = null!;

    /// <summary>Looks at his car.</summary>
    public SceneObject view = null!;

    /// <summary>Those who watch the net.</summary>
    public SceneObject watching = null!;

    public SceneObject page = null!;
    public Label place = null!, title = null!, time = null!, best = null!;
    public SceneObject newBest = null!;
    public WidgetFinalWin prize = null!;
    public LocalizedTextPrinter noPrize = null!;

    /// <summary>Those who are still behind him.</summary>
    public WidgetWaitingPlayers waiting = null!;

    /// <summary>Of those in the table, with a name and a time for each.</summary>
    public List<Label> names = [], times = [];
    public Color own, others;
    public MyButton again = null!, driveOn = null!, home = null!;

    readonly List<Passerby> people = [];
    readonly LookFromOutside look = new();
    Quorv_CarController? car;
    Routine? running;

    public bool IsOver => car == null;

    public void Show(RoundResult result, IPlayersWaitProvider others, Action beginAnew)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } driven || !driven.IsAlive()) return;
        car = driven;
        WorldState.Block(this, EBlocked.Errands | EBlocked.Dialogue);
        world.attention?.Take(this, Holds.Everything);
        car.Inputs?.OverrideInputs(new Quorv_Inputs { brakeInput = Brakes });
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.applause, loop: false);
        watching.GetInTree(people);
        foreach (Passerby one in people)
            if (one is { IsHere: true, CanCome: true })
                one.Invite([one.Place], "Clap", car.Transform);
        look.Begin(world.player, world.seatedPlayer);
        view.Active = true;
        verdict.Show(TellPlace(result.Place), result.IsBest ? $"{UIUtils.GetTimeAsStr(result.Seconds)}   {RLM.Translate("race_new_best")}" : UIUtils.GetTimeAsStr(result.Seconds), Arrives);
        again.OverrideMainCallback(beginAnew);
        driveOn.OverrideMainCallback(Close);
        home.OverrideMainCallback(GoHome);
        running = StartRoutine(ShowPage(result, others));
    }

    public void Close()
    {
        if (IsOver) return;
        running?.Stop();
        waiting.Reset();
        page.Active = view.Active = verdict.Object.Active = false;
        look.End();
        if (car.IsAlive()) car.Inputs?.DisableOverrideInputs();
        foreach (Passerby one in people) one.Dismiss();
        people.Clear();
        (car, running) = (null, null);
        world.attention?.GiveBack(this);
        WorldState.LetGo(this);
    }

    protected override void OnDisabled() => Close();

    IEnumerator<Wait> ShowPage(RoundResult result, IPlayersWaitProvider others)
    {
        for (float watched = 0; watched < Arrives && !RaceMoment.IsSkipped; watched += Stage.Clock.FrameSeconds) yield return Wait.Frame;
        verdict.Object.Active = false;
        (place.Text, title.Text, time.Text, best.Text) = ($"{result.Place}", TellPlace(result.Place), UIUtils.GetTimeAsStr(result.Seconds), UIUtils.GetTimeAsStr(result.Best));
        newBest.Active = result.IsBest;
        prize.Object.Active = result.Money > 0;
        prize.SetReward((int)result.Money);
        noPrize.Object.Active = result.Missed != null;
        if (result.Missed is { } limit) noPrize.TranslatePrintWithReplace("regatta_too_slow", limit);
        page.Active = true;
        waiting.InitTracking(others);
        // Each time is written down when somebody comes in with it.
        for (int shown = 0; shown < result.Order.Count;)
        {
            int present = others.GetPlayers().Present;
            if (present != shown) ShowOrder(result.Order, result.Place, present);
            shown = present;
            yield return Wait.Frame;
        }
    }

    void ShowOrder(List<(string Name, float Seconds)> order, int ownPlace, int present)
    {
        for (int i = 0; i < names.Count; i++)
        {
            int at = RegattaField.ShownIn(i, names.Count, ownPlace, order.Count);
            names[i].Object.Parent!.Active = at < order.Count;
            if (at >= order.Count) continue;
            (names[i].Text, times[i].Text) = ($"{at + 1}   {order[at].Name}", at < present ? UIUtils.GetTimeAsStr(order[at].Seconds) : "");
            names[i].Color = times[i].Color = at + 1 == ownPlace ? own : others;
        }
    }

    void GoHome()
    {
        if (WorldState.IsSceneLoading) return;
        Close();
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }

    static string TellPlace(int place) => place switch { 1 => RLM.Translate("1st place"), 2 => RLM.Translate("2nd place"), 3 => RLM.Translate("3rd place"), _ => RLM.TranslateInsert("<val>th place", $"{place}") };
}
