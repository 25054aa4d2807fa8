namespace Kestrum;

/// <summary>How far the car has come, and what waits on the way.</summary>
public sealed class AssemblingProgressBar : Component
{
    [Authored] Label titleText = null!, progressText = null!;
    [Authored] RewardLine line = null!;
    [Authored] List<AssemblingRewardData> rewards = [];
    [Authored] AssemblingRewardNote note = null!;
    [Authored] CarRewardPopup popup = null!;

    GameWorld world = null!;
    CarAssemblingContainer? _container;
    int percent = -1;

    public void Init(GameWorld world, string carViewName, CarAssemblingContainer container)
    {
        (this.world, _container) = (world, container);
        titleText.Text = carViewName;
        line.SetRewards(rewards.ToDictionary(reward => reward.at, reward => reward.reward.Icon));
        if (Object.ActiveInTree) Listen();
    }

    protected override void OnEnabled() => Listen();

    // What was earned while nobody saw the bar comes now.
    void Listen()
    {
        if (_container == null) return;
        _container.progress.OnChanged -= OnChanged;
        _container.progress.OnChanged += OnChanged;
        OnChanged(_container.progress.Value);
    }

    protected override void OnDisabled()
    {
        if (_container != null) _container.progress.OnChanged -= OnChanged;
    }

    void OnChanged(float progress)
    {
        line.SetProgress(progress);
        int now = CarData.PercentOf(progress);
        if (now != percent) progressText.Text = RLM.Percent(percent = now);
        foreach (AssemblingRewardData waiting in rewards)
            if (progress >= waiting.at && waiting.Claim(_container!.carData))
                Give(waiting.reward);
    }

    void Give(Reward reward)
    {
        Reward given = reward.Give(world);
        if (given.car == ECarID.None) note.Show(given);
        else popup.ShowSoon(_container!.carData.claimedCarId = given.car);
    }
}
