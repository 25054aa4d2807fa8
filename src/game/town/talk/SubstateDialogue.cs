namespace Kestrum;

/// <summary>
/// The player talks to somebody. Whatever ends it, or goes wrong on the way in, he has his legs back afterwards; the screens
/// that step aside for a talk come back by themselves.
/// </summary>
public sealed class SubstateDialogue : AssemblingSubstate
{
    const int energyForAds = 3;
    const float fuelForAdsAtGasStationPercent = 0.5f;

    /// <summary>Seconds; the talk fades first.</summary>
    const float UntilShop = 0.5f;

    /// <summary>Seconds, until he looks the other one in the face.</summary>
    const float Turns = 0.5f;

    readonly HiddenHands hands = new();
    DialogueUI? ui;
    TalkView? view;
    NpcController npc = null!;

    public override async Task<bool> Enter(GameWorld world, Action exitCallback)
    {
        _ = base.Enter(world, exitCallback);
        npc = world.interactWithNpc!;
        world.attention!.Take(this, Holds.Everything);
        WorldState.Block(this, EBlocked.Dialogue);
        // What he was about to pick up would shine through the one he talks to.
        Stage.Current.Drawing.IsFilm = true;
        try
        {
            if (!ui.IsAlive()) ui = await world.uis.Spawn<DialogueUI>("ui_dialogue") ?? throw new InvalidOperationException("there is nothing to show a talk on");
            npc.DialogueStart();
            bool isFaceShown = LooksAtFace();
            DialogueTree words = npc.npcState.dialogueTree!.tree;
            LocalizationsDB.LoadGroup(words.localizationGroup, RLM.LanguageIndex, force: false);
            ui.Show(BeginTalk(words), npc, isFaceShown, line => npc.Say(line.LineFor(world.mainCarView)), world.actionsSystem.ProcessActions, ExitedCallback);
            if (npc.npcState.Flags.IsGasStationNpc) ui.ShowStationButtons(WatchAdForGas, EnterShop);
            else if (npc.config.npcType == ENPCType.CarLiquidsShop && world.refillShop.IsAlive()) ui.ShowLiquidPurchaseButtons(LiquidCallback);
            world.happenings.Tell(What.TalkedTo, npc.nameId); // not before: what he says may depend on whether he was asked already
            return true;
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
            if (ui is { IsOpen: true }) ui.Leave();
            else ExitedCallback();
            return false;
        }
    }

    Conversation BeginTalk(DialogueTree words)
    {
        var talk = new Conversation(words, conditions => conditions.CheckAllConditionsDone(world, npc), () => npc.npcState.dialogueTree?.tree) { Heard = npc.LastRemark };
        npc.LastRemark = null;
        KindWords kind = world.ds.GetOrLoad<KindWords>();
        kind.waiting.Remove(npc.nameId, out string? thanks);
        if (!kind.known.Contains(npc.nameId))
        {
            kind.known.Add(npc.nameId);
            if (npc.config.hello != "" && words is { canTakeQuest: false, canSubmitQuest: false, isDuringActiveQuest: false }) thanks ??= npc.config.hello;
        }
        string about = words.Openings.Count > 0 ? words.Openings[0].lineId : npc.nameId;
        int turn = kind.turns.GetValueOrDefault(about);
        kind.turns[about] = turn + 1;
        talk.Begin(turn, thanks);
        return talk;
    }

    void ExitedCallback()
    {
        WorldState.LetGo(this);
        Stage.Current.Drawing.IsFilm = false;
        if (view.IsAlive()) view.Hide();
        hands.Show(world.player);
        if (world.attention.IsAlive()) world.attention.GiveBack(this);
        try
        {
            world.questSystem?.NoteHeard(npc.nameId);
            if (npc.IsAlive()) npc.DialogueEnd();
        }
        finally
        {
            world.interactWithNpc = null;
            returnCallback();
        }
    }

    /// <summary>Wherever he is: nobody talks to a wall.</summary>
    bool LooksAtFace()
    {
        // The one he knows went with the place where he last talked.
        if (!view.IsAlive()) view = Stage.Current.Scenes.FindFirst<TalkView>(includeInactive: true);
        if (!view.IsAlive()) return false;
        bool isInCar = world.player!.state.flags.IsInCar;
        view.Object.Get<VirtualCamera>()!.BlendSeconds = isInCar ? 0 : Turns; // no way leads through the car's roof
        view.ShowFace(npc.Object, isInCar && Stage.Current.Drawing.Camera is { } camera ? camera.Transform.Position : world.player.rotatable.Position);
        if (!isInCar) hands.Hide(world.player);
        return true;
    }

    void WatchAdForGas()
    {
        ui!.Leave();
        CarData? car = world.mainCarView?.carData;
        Sponsors.Ask("get_fuel", world.gameInit, () =>
        {
            new Reward { energy = energyForAds }.Give(world);
            // He may have driven off meanwhile, or gone home.
            if (world.mainCarView != null && world.mainCarView.carData == car) CarUpkeep.AddFuelPercent(fuelForAdsAtGasStationPercent, world.mainCarView);
            else car?.liquidFuel.amount01 = Math.Min(car.liquidFuel.amount01 + fuelForAdsAtGasStationPercent, 1);
            Tell("vendor_ad_watched", "isAdWatchedSuccessfully", true);
        }, left: () => Tell("vendor_ad_watched", "isAdWatchedSuccessfully", false));
    }

    void EnterShop()
    {
        ui!.Leave();
        world.gameInit.DelayCall(() =>
        {
            if (HeroUtils.EnterShopState(world.sm, world.Data.IsEnergyLow ? EShopPage.Energy : EShopPage.None)) Tell("vendor_shop_entered", "isShopEnteredSuccessfully", true);
        }, UntilShop);
    }

    void Tell(string what, string how, bool isSo) => world.happenings.Note(what, new() { [how] = isSo });

    void LiquidCallback(ECarLiquidType type)
    {
        ui!.Leave();
        world.refillShop?.AutoStart(world, type);
    }
}
