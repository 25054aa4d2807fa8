namespace Kestrum;

/// <summary>A sponsor stands in the door with something that he has brought. Whoever is busy works on; when nobody has thanked him, he goes again.</summary>
public sealed class AdBreakUI : Component
{
    const float Waits = 60; // seconds

    [Handed] readonly GameWorld world = null!;

    [Authored] SceneObject note = null!;
    [Authored] MyButton acceptBtn = null!;
    [Authored] Label who = null!, rewardAmountText = null!;
    [Authored] Image rewardIcon = null!;
    [Authored] Dictionary<AdBreakRewardType, Sprite> iconData = [];
    [Authored] LocalizedTextPrinter silencePrice = null!;

    /// <summary>Whoever can pay for it hears of the other way to be left alone.</summary>
    [Authored] HoldButton silence = null!;

    /// <summary>The pad's with the right stick held down.</summary>
    [Authored] Key key, padKey;

    Action? accepted;
    float left;

    public bool IsWaiting => accepted != null;

    public void Show(AdBreakRewardType reward, int money, Action accepted)
    {
        (this.accepted, left) = (accepted, Waits);
        who.Text = Sponsors.NextOffer;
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
        ShopContent good = Shop.Goods.GetContent(Offers.Silence)!;
        // On foot there is no pointer to press it with.
        silence.Object.Active = WorldState.GameMode == EGameMode.Menu && Shop.CanAfford(good);
        silencePrice.TranslatePrintWithReplace("break_silence", good.price.ToString("N0", RLM.Culture));
    }

    /// <param name="isFree">Otherwise he waits outside.</param>
    public void Wait(float seconds, bool isFree)
    {
        if (note.Active != isFree) note.Active = isFree;
        if (!isFree || silence.IsDown) return;
        if (Stage.Input.WasPressed(key) || Stage.Input.MeansMore && Stage.Input.WasPressed(padKey)) Accept();
        else if ((left -= seconds) <= 0) Leave("ad_break_inter_ad");
    }

    protected override void OnCreated()
    {
        acceptBtn.AddMainCallback(Accept);
        silence.Clicked.Add(BuySilence);
    }

    ShopService Shop => world.shopService;

    void Accept()
    {
        Action? give = accepted;
        Leave("ad_break_reward_ad");
        give?.Invoke();
    }

    void BuySilence() => Shop.TryPurchase(Offers.Silence, result =>
    {
        if (result != EPurchaseResult.Success) return;
        Leave("ad_break_inter_ad");
        world.sceneService.SaveGame();
        SoundManager.Inst?.Play(world.audioClipsDb.carPurchaseSoundId, loop: false);
    });

    void Leave(string how)
    {
        accepted = null;
        note.Active = false;
        world.happenings.Note(how, new() { ["placement"] = "default" });
    }
}
