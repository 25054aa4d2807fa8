namespace Kestrum;

/// <summary>
/// One thing that can be different about a car. What the player tries shows at once, on the other pages too. It stays when he
/// pays for it; when he leaves the screen, or changes his mind, all is as it was.
/// </summary>
public abstract class TuningPage : Component
{
    [Authored] MyButton? buyBtn, undoBtn;

    /// <summary>On the button, with the price; and what is bought, for a refusal.</summary>
    [Authored] LocalizedTextPrinter? cost;
    [Authored] string name = "";

    DecalsUI? screen;

    [Handed] protected readonly GameWorld World = null!;
    protected DecalsUI Screen => screen ??= Object.GetUpwards<DecalsUI>(includeInactive: true)!;
    protected CarView Car => Screen.Car;

    /// <summary>Something is tried that is not yet paid for.</summary>
    [NotAuthored] public bool DidUpdateAnyValue { get; private set; }

    /// <summary>He would lose it by leaving.</summary>
    public bool IsUnpaid => DidUpdateAnyValue && Price > 0;

    /// <summary>Says why this cannot be changed on a car; null when it can.</summary>
    public virtual string? ObstacleOf(CarView car) => null;

    /// <summary>From a part of the page to the page itself; false when there was nothing to go back from.</summary>
    public virtual bool StepBack() => false;

    /// <summary>What is bought here is best seen from all sides.</summary>
    protected virtual bool ShowsOnWholeCar => true;

    /// <summary>For all that is tried on this page together.</summary>
    protected virtual int Price => 0;

    /// <summary>What the player is about to try begins as the car is.</summary>
    protected virtual void Fetch() { }

    /// <summary>The page opens: it shows what the car is like, or what was tried before.</summary>
    protected abstract void Begin();

    /// <summary>Writes what is tried into the car's record.</summary>
    protected virtual void Keep() { }

    /// <summary>The car looks as its record says.</summary>
    protected virtual void TakeBack() { }

    /// <summary>The page closes; the car goes on wearing what was tried.</summary>
    protected virtual void End() { }

    public void Forget()
    {
        if (DidUpdateAnyValue) TakeBack();
        DidUpdateAnyValue = false;
    }

    /// <summary>The car shows something new.</summary>
    protected void HasTried()
    {
        DidUpdateAnyValue = true;
        ShowPrice();
    }

    protected override void OnCreated()
    {
        buyBtn?.AddMainCallback(TryPurchase);
        undoBtn?.AddMainCallback(Undo);
    }

    protected override void OnEnabled()
    {
        if (!DidUpdateAnyValue) Fetch();
        ShowPrice();
        Begin();
    }

    protected override void OnDisabled()
    {
        if (Car.IsAlive()) End();
    }

    protected void Unveil(string nameId, bool isWholeCar, (Vector3 At, Vector2 From)? place = null) => Unveiling.Begin(Screen.Object, Car, Screen.Camera, RLM.Translate(nameId), isWholeCar, place);

    void TryPurchase()
    {
        if (!DidUpdateAnyValue) return;
        if (!World.purse.TryPay(Price, RLM.Translate(name)))
        {
            Refusal.Money(World, RLM.Translate(name), Price);
            return;
        }
        World.asmSounds?.PlayPurchased();
        Keep();
        DidUpdateAnyValue = false;
        ShowPrice();
        World.sceneService.SaveGame();
        Unveil(name, isWholeCar: ShowsOnWholeCar);
    }

    void Undo()
    {
        Forget();
        Fetch();
        ShowPrice();
        Begin();
    }

    void ShowPrice()
    {
        cost?.TranslatePrintWithReplace("tuning_paint_for", Price.ToString("N0", RLM.Culture));
        buyBtn?.SetInteractable(DidUpdateAnyValue);
        undoBtn?.SetInteractable(DidUpdateAnyValue);
    }
}
