namespace Kestrum;

/// <summary>A sponsor stands in the door and says what he has brought. Nobody answers? Then he goes again.</summary>
public sealed class AdBreakUI : Component, IEveryFrame
{
    const float maxIdleTime = 30, WarnsFor = 6;

    [Handed] readonly GameWorld world = null!;

    /// <summary>Seconds. A key that was meant for the work takes no gift.</summary>
    const float AcceptAllowedAfter = 1;

    [Authored] SceneObject window = null!;
    [Authored] MyButton acceptBtn = null!, refuseBtn = null!;
    [Authored] Label rewardAmountText = null!;
    [Authored] Image rewardIcon = null!;
    [Authored] Dictionary<AdBreakRewardType, Sprite> iconData = [];

    /// <summary>Shortly before, so that nobody is startled.</summary>
    [Authored] SceneObject visiblePart = null!;
    [Authored] LocalizedTextPrinter silencePrice = null!;

    /// <summary>Whoever can pay for it hears of the other way to be left alone.</summary>
    [Authored] HoldButton silence = null!;

    Attention? player;
    float elapsed;

    public bool IsOpen => window.Active;

    /// <summary>He is just paying.</summary>
    public bool IsBuyingSilence => silence.IsDown;

    public void Show(AdBreakRewardType reward, int money, Action accepted)
    {
        Warn(null);
        elapsed = 0;
        rewardIcon.Sprite = iconData[reward];
        rewardAmountText.Text = reward switch
        {
            AdBreakRewardType.DefaultMoney => RLM.TranslateInsert("reward_money", money.ToString("N0", RLM.Culture)),
            AdBreakRewardType.Fuel => RLM.Translate("break_fuel"),
            AdBreakRewardType.Oil => RLM.Translate("reward_oil"),
            AdBreakRewardType.WashingFluid => RLM.Translate("reward_washing_fluid"),
            AdBreakRewardType.AntiFreeze => RLM.Translate("reward_antifreeze"),
            AdBreakRewardType.Battery => RLM.Translate("reward_recharge"),
            _ => RLM.Translate("reward_assemble_n"),
        };
        refuseBtn.OverrideMainCallback(Refuse);
        acceptBtn.OverrideMainCallback(() =>
        {
            if (elapsed < AcceptAllowedAfter) return;
            Tell("ad_break_reward_ad");
            Close();
            accepted();
        });
        WorldState.AdBreakActive = true;
        Stage.Clock.Pause(this);
        player = Stage.Scenes.FindFirst<Attention>();
        player?.Take(this, Holds.Everything);
        window.Active = true;
    }

    /// <summary>Null when no break is near.</summary>
    public void Warn(float? secondsLeft)
    {
        bool isNear = secondsLeft < WarnsFor;
        if (isNear == visiblePart.Active) return;
        visiblePart.Active = isNear;
        if (!isNear) return;
        ShopContent good = Shop.Goods.GetContent(Offers.Silence)!;
        // On foot there is no pointer to press it with.
        silence.Object.Active = WorldState.GameMode == EGameMode.Menu && Shop.CanAfford(good);
        silencePrice.TranslatePrintWithReplace("break_silence", good.price.ToString("N0", RLM.Culture));
    }

    public void Close()
    {
        if (!IsOpen) return;
        window.Active = false;
        WorldState.AdBreakActive = false;
        Stage.Clock.GoOn(this);
        if (player.IsAlive()) player.GiveBack(this);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (IsOpen && (elapsed += Stage.Clock.RealFrameSeconds) >= maxIdleTime) Refuse();
    }

    protected override void OnCreated() => silence.Clicked.Add(BuySilence);

    ShopService Shop => world.shopService;

    void BuySilence() => Shop.TryPurchase(Offers.Silence, result =>
    {
        if (result != EPurchaseResult.Success) return;
        Warn(null);
        world.sceneService.SaveGame();
        SoundManager.Inst?.Play(world.audioClipsDb.carPurchaseSoundId, loop: false);
    });

    void Refuse()
    {
        Tell("ad_break_inter_ad");
        Close();
    }

    void Tell(string name) => world.happenings.Note(name, new() { ["placement"] = "default" });
}
