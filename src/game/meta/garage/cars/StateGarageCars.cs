namespace Kestrum;

/// <summary>The player looks round the cars, compares them, buys one, and goes to work on his own.</summary>
public sealed class StateGarageCars(GameWorld world, GameStateMachine sm, CarOnShow onShow) : StateBase(sm)
{
    /// <summary>Where the car stands free of the menus.</summary>
    static readonly Vector2 aside = new(-7, -2);

    /// <summary>In meters, so that all of it is seen between them.</summary>
    const float Distance = 4.6f;

    GarageCarsMenu? menu;
    Vector4 viewBefore;

    /// <summary>The one he looks at. He drives it only once he has chosen it, and only one of his own.</summary>
    ECarID chosenCarId = ECarID.None;

    public override async Task Enter(CancellationToken token)
    {
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Cars;
        if (!menu.IsAlive())
        {
            menu = await world.uis.Spawn<GarageCarsMenu>("garage/cars");
            if (menu == null) return;
            menu.returnBtn.AddMainCallback(OnReturn);
            menu.playBtn.AddMainCallback(TryPlay);
            menu.takeBtn.AddMainCallback(Take);
            menu.purchaseBtn.AddMainCallback(() => { if (menu.CanPay) TryPurchase(); });
            // Nobody should hold a button for a refusal.
            menu.purchaseBtn.Object.Get<HoldButton>()!.OnDown += () => { if (!menu.CanPay) TryPurchase(); };
            menu.watchAdsBtn.AddMainCallback(TryPurchaseForAds);
            menu.carsShop.OnNewCarChosen += OnCarPicked;
            menu.carsShop.Confirmed += OnConfirmed;
        }
        if (token.IsCancellationRequested) return;
        if (world.carToSee != ECarID.None) (chosenCarId, world.carToSee) = (world.carToSee, ECarID.None);
        else if (chosenCarId == ECarID.None) chosenCarId = world.Data.gpd.carId;
        if (world.menuCamController is { } camera)
        {
            camera.aside = aside;
            viewBefore = camera.GetTargetCoords();
            camera.SetTargetCoords(viewBefore with { Z = Distance });
        }
        menu.Show(world, onShow, chosenCarId);
        await Stage.Current.Tasks.NextFrame(CancellationToken.None);
        if (token.IsCancellationRequested) return;
        ShowCar();
        WorldState.Arrive();
    }

    public override Task Exit(CancellationToken token)
    {
        if (menu.IsAlive()) menu.Hide();
        world.menuCamController?.SetTargetCoords(viewBefore);
        onShow.Expect();
        return Task.CompletedTask;
    }

    void OnReturn()
    {
        if (WorldState.UIInputBlocked) return;
        chosenCarId = ECarID.None;
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }

    void OnCarPicked(ECarID carId)
    {
        chosenCarId = carId;
        menu!.ShowCar(carId);
        ShowCar();
    }

    void OnConfirmed()
    {
        if (menu!.playBtn.Object.Active) TryPlay();
        else menu.HoldPurchase();
    }

    /// <summary>For a race, a job or the road, which begin in the garage.</summary>
    void Take()
    {
        if (!WorldState.UIInputBlocked && onShow.TryTake()) OnReturn();
    }

    void ShowCar()
    {
        onShow.Show(chosenCarId);
        onShow.Expect([.. menu!.carsShop.Beside, world.Data.gpd.carId]); // whoever has seen enough goes back to his own
    }

    void TryPlay()
    {
        if (Unveiling.IsOn || CarOffers.StateOf(world, chosenCarId) != ECarOffer.Yours || !WorldState.TryLeave()) return;
        onShow.TryTake();
        world.sceneService.LoadAssembleScene(skipLoading: false, first: onShow.Changing);
    }

    void TryPurchase()
    {
        if (WorldState.UIInputBlocked) return;
        float price = CarOffers.PriceOf(world, chosenCarId, menu!.Coupon);
        switch (CarOffers.Buy(world, chosenCarId, menu.Coupon))
        {
            case EPurchaseResult.Success: PurchaseSuccess(chosenCarId); break;
            case EPurchaseResult.NotEnoughMoney:
                menu.carsShop.FocusOnCurrentSelected(); // there he goes on afterwards
                Refusal.Money(world, world.carsDb.meta[chosenCarId].viewName, price);
                break;
            default: menu.ShowCar(chosenCarId); break;
        }
    }

    void TryPurchaseForAds()
    {
        ECarID wanted = chosenCarId;
        if (WorldState.UIInputBlocked || CarOffers.StateOf(world, wanted) != ECarOffer.ForSale) return;
        // It counts for the car he asked for, wherever he looks or goes meanwhile.
        Sponsors.Ask("unlock_car", world.gameInit, () =>
        {
            if (CarOffers.CountCard(world, wanted)) PurchaseSuccess(wanted);
            else if (chosenCarId == wanted && menu.IsAlive()) menu.ShowCar(wanted);
            world.sceneService.SaveGame();
        });
    }

    void PurchaseSuccess(ECarID carId)
    {
        world.sceneService.SaveGame();
        SoundManager.Inst?.Play(world.audioClipsDb.carPurchaseSoundId, loop: false);
        if (chosenCarId != carId || !menu.IsAlive() || !menu.Object.ActiveInTree)
        {
            PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("car_bought", 3, 1));
            return;
        }
        onShow.TryTake();
        onShow.Admire();
        menu.carsShop.Refresh();
        menu.ShowCar(carId);
        menu.carsShop.FocusOnCurrentSelected(); // the button that he held is gone
        Stage.Current.Tasks.Forget(Unveil(carId));
    }

    /// <summary>Whoever was quick has paid before it stood there.</summary>
    async Task Unveil(ECarID carId)
    {
        await onShow.Changing;
        if (chosenCarId == carId && menu.IsAlive() && menu.Object.ActiveInTree && world.mainCarView is { } car) Unveiling.BeginNewCar(menu.Object, car, world.menuCamController, ShowBought);
        else ShowBought();
    }

    /// <summary>He may have gone back to the garage meanwhile, or on to another car.</summary>
    void ShowBought()
    {
        if (menu.IsAlive() && menu.Object.ActiveInTree) ShowCar();
        else onShow.Show(world.Data.gpd.carId);
    }
}
