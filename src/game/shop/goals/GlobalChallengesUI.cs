namespace Kestrum;

/// <summary>The long aims, page by page: what can be collected comes first, then what is nearest, and what was collected last.</summary>
public sealed class GlobalChallengesUI : ShopScreen
{
    [Authored] Template line = null!;
    [Authored] SceneObject list = null!;
    [Authored] ScrollView scroll = null!;
    [Authored] Dictionary<EChallengeCategory, Toggle> pages = [];

    /// <summary>How many wait on each page.</summary>
    [Authored] Dictionary<EChallengeCategory, Label> counts = [];
    [Authored] CouponsUI coupons = null!;

    /// <summary>Says which key collects; seen while it does.</summary>
    [Authored] SceneObject collects = null!;

    readonly List<GlobalChallengeLine> lines = [];
    EChallengeCategory page;

    /// <summary>Gets the uid of the goal.</summary>
    [NotAuthored] public Action<string>? Claimed { get; set; }

    /// <summary>On the page where something waits.</summary>
    public override void Open(GameWorld world)
    {
        base.Open(world);
        coupons.Show(world);
        if (world.challenges.CountWaiting(page) == 0) page = pages.Keys.FirstOrDefault(one => world.challenges.CountWaiting(one) > 0, page);
        if (!pages[page].IsOn) pages[page].IsOn = true; // which shows it
        else Refresh();
        FocusOnNext();
    }

    /// <summary>The coupons, and lines for the longest page. All at once they would hold up the screen when it first opens.</summary>
    public async Task GetReady(GameWorld world)
    {
        var slice = new Slice(Stage);
        coupons.Show(world);
        await slice.PauseIfLong();
        int most = world.challenges.All.Values.CountBy(static goal => goal.category).Max(static page => page.Value);
        while (lines.Count < most)
        {
            AddLine();
            await slice.PauseIfLong();
        }
    }

    public void Refresh()
    {
        GlobalChallenges goals = World.challenges;
        foreach ((EChallengeCategory category, Label count) in counts) count.Text = goals.CountWaiting(category) is > 0 and var waiting ? $"{waiting}" : "";
        string[] shown = [.. goals.All.Where(goal => goal.Value.category == page).Select(static goal => goal.Key).OrderBy(uid => goals.StateOf(uid) switch { EGoalState.Reached => 0, EGoalState.Open => 1, _ => 2 }).ThenByDescending(uid => goals.All[uid] is var goal ? (float)goal.GetCurrentValue(World) / goal.GetTargetValue() : 0)];
        while (lines.Count < shown.Length) AddLine();
        for (int i = 0; i < lines.Count; i++)
        {
            lines[i].Object.Active = i < shown.Length;
            if (i < shown.Length) lines[i].Show(shown[i], goals);
        }
    }

    /// <summary>To what can be collected next; the button that had the keys is gone.</summary>
    public void FocusOnNext() => Stage.Interface.Focus.Take(lines[0].claimBtn.Object.ActiveInTree ? lines[0].claimBtn.Object.Get<Button>() : pages[page]);

    protected override void OnCreated()
    {
        foreach ((EChallengeCategory category, Toggle toggle) in pages)
        {
            toggle.Changed.Add(isOn => { if (isOn && Object.ActiveInTree && World != null) Turn(category); });
            toggle.PressedAgain.Add(FocusOnNext);
        }
    }

    protected override void OnEnabled() => Stage.Interface.Focus.Changed += ShowKey;
    protected override void OnDisabled() => Stage.Interface.Focus.Changed -= ShowKey;

    void Turn(EChallengeCategory category)
    {
        page = category;
        scroll.Offset = Vector2.Zero;
        Refresh();
        // Whoever walks along the pages stays there; who clicked on one wants what is on it.
        if (Stage.Interface.Focus is not { IsVisible: true, Control: { } walked } || walked != pages[category]) FocusOnNext();
    }

    /// <summary>After a click beside everything, the key still means what it meant before.</summary>
    void ShowKey(Control? focused)
    {
        if (focused != null) collects.Active = focused.Object.GetUpwards<GlobalChallengeLine>() != null;
    }

    void AddLine()
    {
        GlobalChallengeLine added = line.Spawn<GlobalChallengeLine>(list)!;
        added.claimBtn.AddMainCallback(() => Claimed?.Invoke(added.Uid));
        lines.Add(added);
    }
}
