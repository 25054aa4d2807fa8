namespace Kestrum;

/// <summary>The showroom: all cars, and what is to be known about the one that stands there.</summary>
public sealed class GarageCarsMenu : Component, IEveryFrame
{
    public CarsShopUI carsShop = null!;
    public MyButton returnBtn = null!, playBtn = null!, takeBtn = null!, purchaseBtn = null!, watchAdsBtn = null!;

    [Authored] StatsUIUpdater statsUpdater = null!;
    [Authored] CarStatsWidget stats = null!;
    [Authored] Label carNameText = null!, costTxt = null!, cardsTxt = null!;

    /// <summary>What he thinks of it, whose it is, and how it will come.</summary>
    [Authored] LocalizedTextPrinter about = null!;
    [Authored] Label whose = null!;

    /// <summary>One for each of <see cref="CarOffers.Coupons"/>; seen by those who have one.</summary>
    [Authored] List<Toggle> coupons = [];

    /// <summary>Seen while the car is on its way; and what can be changed on one's own.</summary>
    [Authored] SceneObject arriving = null!, changes = null!;

    /// <summary>What the key does with the car that stands there.</summary>
    [Authored] SceneObject confirm = null!;
    [Authored] LocalizedTextPrinter confirmWord = null!;

    GameWorld world = null!;
    CarOnShow onShow = null!;
    ECarID shown;

    /// <summary>That the next purchase uses up.</summary>
    public CouponType Coupon
    {
        get
        {
            int chosen = coupons.FindIndex(static coupon => coupon.IsOn);
            return chosen < 0 ? CouponType.None : CarOffers.Coupons[chosen];
        }
    }

    public bool CanPay => world.purse.Money >= CarOffers.PriceOf(world, shown, Coupon);

    public void Show(GameWorld world, CarOnShow onShow, ECarID carId)
    {
        (this.world, this.onShow) = (world, onShow);
        Object.Active = true;
        // He turns the car by the picture behind this screen.
        Object.Get<TimedTouchFade>()!.inputUI ??= Stage.Scenes.FindFirst<InputUI>();
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        statsUpdater.Init(world);
        carsShop.Show(world, carId);
        foreach (ECarID id in world.carsDb.meta.Keys)
            if (CarsDataService.GetCarData(world, id) is { isPurchased: true } own)
                own.wasSeenInGarage = true;
        ShowCar(carId);
    }

    public void Hide() => Object.Active = false;

    /// <summary>Coupons that were chosen for another car are put back.</summary>
    public void ShowCar(ECarID carId)
    {
        shown = carId;
        CarMetaData car = world.carsDb.meta[carId];
        ECarOffer offer = CarOffers.StateOf(world, carId);
        carNameText.Text = car.viewName;
        about.TranslatePrintNow($"car_{carId}_about".ToLowerInvariant());
        int built = CarData.PercentOf(CarsDataService.GetCarData(world, carId)!.progress);
        string state = offer switch
        {
            ECarOffer.Yours when built >= 100 => RLM.Translate("car_ready"),
            ECarOffer.Yours => RLM.TranslateInsert("car_built", $"{built}"),
            ECarOffer.Later => RLM.Translate("cars_later"),
            _ => RLM.Translate("cars_in_pieces"),
        };
        whose.Text = $"{RLM.TranslateInsert("cars_class", $"{car.category}")} · {state}";
        stats.Show(world, carId);

        bool isForSale = offer == ECarOffer.ForSale;
        changes.Active = offer == ECarOffer.Yours;
        playBtn.Object.Active = changes.Active;
        takeBtn.Object.Active = changes.Active && carId != world.Data.gpd.carId;
        purchaseBtn.Object.Active = isForSale;
        watchAdsBtn.Object.Active = isForSale && Sponsors.OfferThemselves && carId == CarOffers.FindNext(world, alsoGifts: false) && world.purse.Money < car.purchaseCost;
        cardsTxt.Text = RLM.TranslateInsert2("cars_for_cards", $"{CarsDataService.GetCarData(world, carId)!.adsWatched}", $"{car.adsToPurchase}");
        for (int i = 0; i < coupons.Count; i++)
        {
            coupons[i].SetQuietly(false);
            coupons[i].Object.Active = isForSale && world.Data.gpd.GetCouponsAllSaves().GetOrMakeCouponTypeSave(CarOffers.Coupons[i]).count > 0;
        }
        ShowCost();
    }

    /// <summary>By the key that is down already, and the car stays chosen: whoever only taps it can look at the next one.</summary>
    public void HoldPurchase()
    {
        if (purchaseBtn.Object.Active) purchaseBtn.Object.Get<HoldButton>()!.PressByKey();
    }

    void IEveryFrame.EveryFrame(float seconds) => arriving.Active = !onShow.Changing.IsCompleted;

    protected override void OnEnabled()
    {
        foreach (Toggle coupon in coupons) coupon.Changed.Add(OnCoupon);
    }

    protected override void OnDisabled()
    {
        foreach (Toggle coupon in coupons) coupon.Changed.Remove(OnCoupon);
    }

    void OnCoupon(bool isOn) => ShowCost();

    /// <summary>Only what he can pay wants to be held.</summary>
    void ShowCost()
    {
        confirm.Active = playBtn.Object.Active || purchaseBtn.Object.Active;
        confirmWord.TranslatePrintNow(playBtn.Object.Active ? "cars_build" : CanPay ? "shop_hold" : "shop_buy");
        string price = CarOffers.PriceOf(world, shown, Coupon).ToString("N0", RLM.Culture);
        costTxt.Text = CanPay ? $"{RLM.Translate("shop_hold")}  {price}" : RLM.TranslateInsert("cars_buy", price);
    }
}
