namespace Kestrum;

/// <summary>The garage as a demo's player uses it: he finds his way back there from everywhere, and from there to every screen.</summary>
static class DemoHome
{
    const string Garage = "main_menu", Town = "desert";
    const float Moment = 0.4f, LongestWay = 1200;

    /// <summary>What is asked of him he reads before he answers.</summary>
    internal const float Reads = 0.7f;
    const int Tries = 40;

    static Stage Stage => Stage.Current;
    static string Here => Stage.Scenes.Active.Name;

    public static bool IsInTown => Here == Town;

    /// <summary>Through the settings, as from everywhere.</summary>
    public static IEnumerator<Wait> Come()
    {
        yield return Wait.For(Until(static () => Game.HasArrived, "the game never began", LongestWay));
        for (int i = 0; Here != Garage || Find<GarageMenuUI>() == null; i++)
        {
            if (i == Tries) throw new DemoFailure($"there is no way home from '{Here}', '{GameWorld.Self.sm?.GetCurrentState?.GetType().Name}'");
            yield return Wait.For(PutAway());
            if (Here != Garage && Find<SettingsUI>() is { menuBtn: { } home }) yield return Wait.For(Travel(InterfaceVerbs.Click(home.Object)));
            else
            {
                yield return Wait.For(PlayerVerbs.Press(Key.Escape));
                yield return Wait.RealSeconds(Moment);
            }
        }
        yield return Wait.For(PutAway());
    }

    /// <summary>One of the screens of the garage, by its state.</summary>
    public static IEnumerator<Wait> Open(string state)
    {
        yield return Wait.For(Come());
        var ways = new List<GarageWay>();
        Find<GarageMenuUI>()!.Object.GetInTree(ways);
        GarageWay way = ways.Find(way => way.state == state) ?? throw new DemoFailure($"no button of the garage leads to {state}");
        yield return Wait.For(InterfaceVerbs.Click(way.Object));
        yield return Wait.For(Until(() => GameWorld.Self.sm!.GetCurrentState?.GetType().Name == state, $"{state} never opened"));
        yield return Wait.RealSeconds(Moment);
        yield return Wait.For(PutAway());
    }

    /// <summary>To his car, and to the town behind the door.</summary>
    public static IEnumerator<Wait> GoToWork()
    {
        if (IsInTown) yield break;
        yield return Wait.For(Come());
        yield return Wait.For(Travel(InterfaceVerbs.Click(Find<GarageMenuUI>()!.workshopBtn.Object)));
        yield return Wait.Seconds(2);
        yield return Wait.For(PutAway());
    }

    /// <summary>Does what leads to another scene, and waits until that stands.</summary>
    public static IEnumerator<Wait> Travel(IEnumerator<Wait> goes)
    {
        string before = Here;
        yield return Wait.For(goes);
        yield return Wait.For(Until(() => Here != before && Game.HasArrived, $"he never got away from '{before}'", LongestWay));
        yield return Wait.RealSeconds(Moment);
    }

    /// <summary>Hears people out, and reads what lies over the screen.</summary>
    public static IEnumerator<Wait> PutAway()
    {
        for (int i = 0; i < Tries; i++)
        {
            if (WorldState.IsDialogue || Find<CarRewardPopup>() != null) yield return Wait.For(PlayerVerbs.Press(Key.Enter));
            else if (Find<PopupWidget>() != null) yield return Wait.For(PlayerVerbs.Press(Key.Escape));
            else yield break;
            yield return Wait.RealSeconds(Reads);
        }
        throw new DemoFailure($"this cannot be put away: {Find<PopupWidget>()?.Object.Name ?? "a talk"}");
    }

    public static IEnumerator<Wait> Until(Func<bool> isTrue, string otherwise, float seconds = 30)
    {
        for (double latest = Stage.Clock.RealSeconds + seconds; !isTrue();)
        {
            if (Stage.Clock.RealSeconds > latest) throw new DemoFailure(otherwise);
            yield return Wait.Frame;
        }
    }

    public static T? Find<T>() where T : Component => Stage.Scenes.FindFirst<T>();
}
