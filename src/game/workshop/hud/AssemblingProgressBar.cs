namespace Kestrum;

/// <summary>How far the car has come, and what waits on the way.</summary>
public sealed class AssemblingProgressBar : Component
{
    [Authored] Label titleText = null!, progressText = null!;
    [Authored] RewardLine line = null!;
    [Authored] List<AssemblingRewardData> rewards = [];
    [Authored] AssemblingRewardNote note = null!;
    [Authored] CarRewardPopup popup = null!;

    /// <summary>Beside what a bought part has made of the car.</summary>
    [Authored] Sprite better = null!;

    /// <summary>Beside the word for a car that was complete before.</summary>
    [Authored] Sprite complete = null!;

    GameWorld world = null!;
    CarAssemblingContainer? _container;
    int percent = -1;

    /// <summary>He still looks at its bolts.</summary>
    BodyKitsItemData? fitted;

    /// <summary>He has just been paid for the car.</summary>
    public bool Pays => note.TellsOfMoney;

    public void Init(GameWorld world, string carViewName, CarAssemblingContainer container)
    {
        (this.world, _container) = (world, container);
        titleText.Text = carViewName;
        line.SetRewards(rewards.ToDictionary(reward => reward.at, reward => reward.reward.Icon));
        world.happenings.Heard -= OnHeard;
        world.happenings.Heard += OnHeard;
        if (popup.IsNews(container.carData.claimedCarId)) popup.ShowSoon(container.carData.claimedCarId); // he went home another way
        if (Object.ActiveInTree) Listen();
    }

    protected override void OnDestroyed() => world?.happenings.Heard -= OnHeard;

    protected override void OnEnabled()
    {
        note.GoOn();
        Listen();
    }

    // What was earned while nobody saw the bar comes now.
    void Listen()
    {
        if (_container == null) return;
        _container.progress.OnChanged -= OnChanged;
        _container.progress.OnChanged += OnChanged;
        OnChanged(_container.progress.Value);
        if (fitted != null) ShowGain(fitted);
    }

    protected override void OnDisabled()
    {
        if (_container != null) _container.progress.OnChanged -= OnChanged;
    }

    void OnChanged(float progress)
    {
        line.SetProgress(progress);
        int now = CarData.PercentOf(progress);
        bool isCompleteAgain = progress >= 1 && percent is >= 0 and < 100;
        if (now != percent) progressText.Text = RLM.Percent(percent = now);
        // Nobody is paid in the middle of something else, for what he has not done.
        if (progress < 1 && world.assistantAI?.HasMade(progress) == true) return;
        foreach (AssemblingRewardData waiting in rewards)
            if (progress >= waiting.at && waiting.Claim(_container!.carData))
            {
                Give(waiting);
                isCompleteAgain = false;
            }
        // Who sees a crushed nose is not told that all is well: Benno says when it is.
        if (isCompleteAgain && world.mainCarView is not { Quorv.Damage.IsDented: true }) note.Show(complete, RLM.Translate("car_complete_again"));
    }

    void OnHeard(Happening told)
    {
        if (told.What != What.KitFitted || !_container!.kitsDb.kitsShopDb.shopMeta.TryGetValue(told.Subject, out fitted)) return;
        if (Object.ActiveInTree) ShowGain(fitted);
    }

    /// <summary>He has paid for it, carried it here and bolted it on: now he reads what for.</summary>
    void ShowGain(BodyKitsItemData kit)
    {
        fitted = null;
        string gains = string.Join(", ", world.carStatsService.GainsOf(_container!.carId, kit).Select(static one => $"{RLM.Translate($"stat_{one.Stat}")} +{one.Gain}"));
        note.Show(better, gains == "" ? RLM.TranslateName(kit.name) : $"{RLM.TranslateName(kit.name)}: {gains}");
    }

    void Give(AssemblingRewardData waiting)
    {
        Reward given = waiting.reward.Give(world);
        if (given.car == ECarID.None) note.Show(given, RLM.TranslateInsert("paid_for_car", RLM.Percent(CarData.PercentOf(waiting.at))));
        else popup.ShowSoon(_container!.carData.claimedCarId = given.car);
    }
}
