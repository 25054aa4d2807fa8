namespace Kestrum;

/// <summary>The player tries parts on his own car, compares them, and buys those he likes. They wait for him in the workshop.</summary>
public sealed class StateBodyKitsShop(GameWorld world, GameStateMachine sm, CarOnShow onShow, ThingsInTheWay inTheWay) : StateBase(sm)
{
    /// <summary>Where the car stands free of the panels.</summary>
    static readonly Vector2 aside = new(-8, -4);

    BodyKitsMenu? menu;
    CarView car = null!;
    KitShop shop = null!;
    KitsOnShow? onCar;
    KitCamera? camera;

    /// <summary>What he tries on stays on while he only looks at another page from here.</summary>
    string? tried;
    bool isLeaving;

    public override async Task Enter(CancellationToken token)
    {
        if (!menu.IsAlive())
        {
            menu = await world.uis.Spawn<BodyKitsMenu>("customisation/kits");
            if (menu == null)
            {
                GoBack();
                return;
            }
            menu.returnBtn.AddMainCallback(OnReturn);
            menu.purchaseBtn.AddMainCallback(TryPurchase);
            menu.fitBtn.AddMainCallback(GoAndFit);
            menu.useCouponBtn.AddMainCallback(TryPurchaseWithCoupon);
            menu.sponsorBtn.AddMainCallback(AskSponsor);
            menu.kitsUI.OnNewCategory += OnNewCategory;
            menu.kitsUI.OnNewChosen += OnNewCell;
            menu.kitsUI.Confirmed += Confirm;
        }
        world.Data.bonusData.CurrentBodykitsDiscount = 0;
        onShow.Show(world.Data.gpd.carId);
        await onShow.Changing;
        if (token.IsCancellationRequested) return;
        if (world.mainCarView is not { Assembler: { } assembler } shown)
        {
            Clog.LogError("there is no car to try kits on");
            GoBack();
            return;
        }
        (car, shop, onCar) = (shown, new KitShop(world, assembler), new KitsOnShow(shown));
        inTheWay.Hide();
        camera = new KitCamera(shown, world.menuCamController, aside);
        // However far it is built: nobody buys wheels for a heap of parts.
        assembler.Looks.SetSimpleAssembled();
        menu.Show(world, shop, tried);
        // What he sees first takes as long as the screen itself.
        await Stage.Current.Tasks.NextFrame(CancellationToken.None);
        if (token.IsCancellationRequested) return;
        OnNewCategory();
        WorldState.Arrive();
        // From now on nobody waits for what he looks at.
        await assembler.Kits.LoadModels();
    }

    public override Task Exit(CancellationToken token)
    {
        world.Data.bonusData.CurrentBodykitsDiscount = 0;
        (tried, isLeaving) = (isLeaving || !menu.IsAlive() ? null : menu.kitsUI.CurrentKit, false);
        if (menu.IsAlive()) menu.Hide();
        inTheWay.Show();
        camera?.Leave();
        onCar?.End();
        (camera, onCar) = (null, null);
        return Task.CompletedTask;
    }

    void OnReturn()
    {
        if (!WorldState.UIInputBlocked) GoBack();
    }

    void GoAndFit()
    {
        if (!Unveiling.IsOn && WorldState.TryLeave()) world.sceneService.LoadAssembleScene(skipLoading: false);
    }

    void GoBack()
    {
        isLeaving = true;
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }

    void OnNewCategory()
    {
        camera!.LookAt(menu!.views[menu.kitsUI.CurrentCategory]);
        Try();
    }

    /// <summary>What is his goes on at once. Whatever else he looks at is only tried on, and what was there is back when he looks away.</summary>
    void OnNewCell()
    {
        (EKitCategory category, string? kit) = (menu!.kitsUI.CurrentCategory, menu.kitsUI.CurrentKit);
        if (kit != null && shop.IsOwned(kit)) shop.Wear(kit);
        else if (kit == null) shop.TakeOff(category);
        Try();
    }

    void Try()
    {
        menu!.PleaseUpdate();
        EKitCategory category = menu.kitsUI.CurrentCategory;
        car.Stage.Tasks.Forget(onCar!.Show([.. shop.LookOf(category, menu.kitsUI.CurrentKit), .. menu.views[category].without.Select(static place => (place, ""))]));
    }

    /// <summary>As the keys below say.</summary>
    void Confirm()
    {
        if (menu!.purchaseBtn.Object.Active) TryPurchase();
        else if (menu.fitBtn.Object.Active) GoAndFit();
        else menu.FocusMainButton();
    }

    void TryPurchase()
    {
        if (WorldState.UIInputBlocked || menu!.kitsUI.CurrentKit is not { } kit) return;
        float price = shop.PriceOf(kit);
        EPurchaseResult result = shop.TryPurchase(kit);
        if (result == EPurchaseResult.NotEnoughMoney) Refusal.Money(world, RLM.TranslateName(shop.Items[kit].name), price);
        End(result == EPurchaseResult.Success);
    }

    void TryPurchaseWithCoupon()
    {
        if (!WorldState.UIInputBlocked && menu!.kitsUI.CurrentKit is { } kit) End(shop.TryPurchaseWithCoupon(kit) == EPurchaseResult.Success);
    }

    void AskSponsor()
    {
        if (WorldState.UIInputBlocked || menu!.kitsUI.CurrentKit is not { } kit) return;
        // It counts for what he asked for, wherever he looks or goes meanwhile.
        KitShop asked = shop;
        if (menu.SponsorHalves) Sponsors.Ask(BodyKitsMenu.HalfPrice, () =>
        {
            // It is for the next part, and ends with the visit.
            if (!menu.IsAlive() || !menu.Object.ActiveInTree) return false;
            world.Data.bonusData.CurrentBodykitsDiscount = world.economy.bodykitsAdsDiscount;
            End(hasBought: false);
            return true;
        });
        else Sponsors.Ask("unlock_bodykit", world.gameInit, () => End(asked.CountCard(kit)));
    }

    void End(bool hasBought)
    {
        if (hasBought)
        {
            world.sceneService.SaveGame();
            SoundManager.Inst?.Play(world.audioClipsDb.carPurchaseSoundId, loop: false);
            Say(RLM.Translate("kits_delivered"));
        }
        if (!menu.IsAlive() || !menu.Object.ActiveInTree) return;
        menu.PleaseUpdate();
        menu.kitsUI.FocusOnChosen();
        if (hasBought && menu.kitsUI.CurrentKit is { } kit) Unveiling.Begin(menu.Object, car, world.menuCamController, RLM.TranslateName(shop.Items[kit].name), isWholeCar: false);
    }

    static void Say(string text) => PlayerMessages.Self?.Print(new PrintMsgArgs(text, 3, 1));
}
