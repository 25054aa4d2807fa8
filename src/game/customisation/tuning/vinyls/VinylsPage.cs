namespace Kestrum;

/// <summary>
/// Pictures and words for the car. The player takes one from the shelf, and has it in his hand until he presses it on; then
/// the next one, or one that sticks there already.
/// </summary>
public sealed class VinylsPage : TuningPage
{
    [Authored] SceneObject shelf = null!, typefaces = null!;
    [Authored] Toggle picture = null!, glass = null!, text = null!, mine = null!;
    [Authored] VinylsShopUI shop = null!;
    [Authored] VinylsLibraryUI library = null!;
    [Authored] VinylHandles handles = null!;
    [Authored] VinylTools tools = null!;
    [Authored] List<MyButton> typefaceButtons = [];
    [Authored] List<string> typefaceIds = [];

    /// <summary>Asked before something is lost.</summary>
    [Authored] SceneObject question = null!;
    [Authored] MyButton dropBtn = null!, goOnBtn = null!;

    /// <summary>In meters from the paint, to see well what one does, and beside the shelf to see all of the car with it.</summary>
    const float WorkingDistance = 2.4f, TryingDistance = 4.6f;

    /// <summary>In degrees, to see a side, a lid and a roof.</summary>
    const float Level = 6, FromAbove = 28, FromHighAbove = 42;

    /// <summary>So many meters from the middle of the picture.</summary>
    const float FarthestAside = 0.5f;

    /// <summary>Parts that a finished shell may have lost.</summary>
    const int MostNamed = 6;

    DecalsManager vinyls = null!;
    float? distanceBefore;

    public override string? ObstacleOf(CarView car)
    {
        if (car.Assembler is not { } parts) return RLM.Translate("tuning_unfinished");
        // It sticks on the shell, whatever is still to come below the hood and however loose the bolts are.
        List<string> missing = [.. parts.Container.partsConfig.shellParts.Where(place => !parts.IsInstalledPlaceId(place))];
        if (missing.Count == 0) return null;
        // Of a car that he still builds, a list would only be long.
        if (missing.Count > MostNamed) return RLM.Translate("tuning_unfinished");
        // Who has just bought a bumper knows that it waits, and nothing of the one whose place it takes.
        return RLM.TranslateInsert("tuning_lacks", MissingParts.Name([.. missing.Select(place => parts.GetCurrentPart(place)?.nameId ?? place)], most: 1));
    }

    public override bool StepBack()
    {
        if (vinyls?.Edited == null || IsTrying) return false;
        if (question.Active) GoOn();
        else if (tools.InHand.HasChanged) Ask();
        else Drop();
        return true;
    }

    protected override void Begin()
    {
        vinyls = Car.decalsManager;
        (handles.Vinyls, handles.View) = (vinyls, Screen.Camera);
        if (vinyls.VinylsData == null) Stage.Tasks.Forget(vinyls.InitDecals(World.ds.GetData<VinylsSaves>()!.GetOrAdd(Car.carId)));
        Screen.ShowWholeCar();
        PlayerMessages.Self?.SetTopPosition(); // below are the tools
        ShowShelf();
    }

    protected override void End()
    {
        PutBack();
        if (vinyls.Edited != null) Drop();
        Screen.Camera?.lookAt = default;
        PlayerMessages.Self?.SetBottomPosition();
        Screen.SetWide(this, false);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        shop.OnClickedCell += id => StartEdit(TypeOf(id), id);
        shop.OnLookedAt += Try;
        library.OnDecalSelected += TakeUp;
        handles.Clicked += TakeUp;
        handles.Changed += () =>
        {
            if (!IsTrying) tools.ShowPrice();
        };
        tools.Confirmed += Press;
        tools.Removed += Remove;
        tools.SideChanged += () => Face(isOtherSide: true);
        dropBtn.AddMainCallback(Drop);
        goOnBtn.AddMainCallback(GoOn);
        foreach (Toggle kind in (Toggle[])[picture, glass, text, mine]) kind.Changed.Add(isOn => { if (isOn) ShowKind(); });
        for (int i = 0; i < typefaceButtons.Count; i++)
        {
            string font = typefaceIds[i];
            typefaceButtons[i].Object.FindBelow("price")!.Get<Label>()!.Text = World.economy.textVinylPrice.ToString("N0", RLM.Culture);
            typefaceButtons[i].AddMainCallback(() => StartEdit(DecalType.Text, RLM.Translate("vinyls_first_words"), font));
        }
    }

    /// <summary>White pictures and letters are meant to be colored.</summary>
    bool IsOneColor(DecalType type, string id) =>
        type == DecalType.Text || type == DecalType.OnBody && World.vinylsDb.GetMeta(id)?.category is EVinylCategory.BWSimple or EVinylCategory.BWOrnament or EVinylCategory.BWIllustrations;

    /// <summary>Nobody should have to look for it on his car.</summary>
    Color Contrast()
    {
        Color paint = Car.Colors.GetOrFetchCarColor();
        EColorSection lid = (DecalPoint)vinyls.Edited!.Save.decalPointIndex switch { DecalPoint.TopFront => EColorSection.Hood, DecalPoint.TopRear => EColorSection.Trunk, _ => EColorSection.All };
        if (lid != EColorSection.All && Car.Colors.colorSections[lid].painters is [{ } painter, ..]) painter.GetColorAndProperties(out paint, out _, out _);
        return paint.R * 0.3f + paint.G * 0.6f + paint.B * 0.1f > 0.5f ? new Color(0.07f, 0.07f, 0.08f) : Color.White;
    }

    /// <summary>The shelf is open, and a picture from it that is not his yet sits on the car.</summary>
    bool IsTrying => shelf.Active && vinyls?.Edited != null;

    DecalType TypeOf(string id) => !glass.IsOn ? DecalType.OnBody : IsSound(id) ? DecalType.Equalizer : DecalType.OnGlass;
    bool IsSound(string id) => World.vinylsDb.GetMeta(id)?.category == EVinylCategory.Equalizer;

    void ShowShelf()
    {
        question.Active = tools.Object.Active = false;
        Screen.Camera?.lookAt = default;
        if (distanceBefore is { } distance) Screen.Camera?.SetTargetCoords(Screen.Camera.GetTargetCoords() with { Z = distance });
        distanceBefore = null;
        shelf.Active = true;
        handles.TakesKeys = false;
        Screen.SetWide(this, false);
        ShowKind();
    }

    void ShowKind()
    {
        PutBack();
        typefaces.Active = text.IsOn;
        if (mine.IsOn) library.Show(vinyls);
        else library.Object.Active = false;
        if (picture.IsOn || glass.IsOn) shop.Show(isForGlass: glass.IsOn);
        else shop.Object.Active = false;
    }

    /// <summary>Nobody has to buy a picture to see it on his car.</summary>
    void Try(string? id)
    {
        PutBack();
        if (id == null) return;
        if (vinyls.Prepared is { IsCompleted: false } preparing) Stage.Tasks.Forget(When(preparing, () => Try(shop.Selected)));
        else if (TryStick(TypeOf(id), id)) Face(isOtherSide: false, TryingDistance);
    }

    void PutBack()
    {
        if (IsTrying) vinyls.StopAndDelete();
    }

    bool TryStick(DecalType type, string id, string? font = null)
    {
        if (!vinyls.MakeNewDecalAndStartEdit(type, id, Stage.Drawing.Camera!, font, isNearMiddleOfCar: true)) return false;
        if (IsOneColor(type, id)) vinyls.Change(save => save.color = Contrast());
        return true;
    }

    void StartEdit(DecalType type, string id, string? font = null)
    {
        if (vinyls.Prepared is { IsCompleted: false } preparing)
        {
            Stage.Tasks.Forget(When(preparing, () => StartEdit(type, id, font)));
            return;
        }
        // What he has just bought stays where he tried it.
        bool isThere = IsTrying && vinyls.Edited!.Save.imageId == id;
        if (!isThere) PutBack();
        if (isThere || TryStick(type, id, font))
        {
            Edit(isNew: true);
            return;
        }
        bool isFull = type is DecalType.OnGlass or DecalType.Equalizer && vinyls.GlassSurfaces.Any(static pane => pane.Save!.decals.Count >= DecalsManager.MaxDecalsOnGlass);
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(isFull ? "msg_glass_full" : "msg_vinyl_off_car"));
    }

    /// <summary>On a slow machine he may have chosen before the paint of his car is unwrapped.</summary>
    async Task When(Task preparing, Action start)
    {
        CarView wanted = Car;
        await preparing;
        if (Object.ActiveInTree && Car == wanted && vinyls.Edited == null) start();
    }

    /// <summary>What he had in his hand before stays where it is, if it is paid for.</summary>
    void TakeUp(Vinyl vinyl)
    {
        PutBack();
        if (vinyls.Edited != null && !KeepEdited()) return;
        vinyls.Edit(vinyl);
        Edit(isNew: false);
    }

    void Edit(bool isNew)
    {
        shelf.Active = false;
        handles.TakesKeys = true;
        Screen.SetWide(this, true, "tuning_vinyls");
        tools.Show(vinyls, isNew);
        Face(isOtherSide: false);
    }

    void Face(bool isOtherSide, float distance = WorkingDistance)
    {
        if (Screen.Camera is not { } camera) return;
        Vector4 now = camera.GetTargetCoords();
        distanceBefore ??= now.Z;
        camera.SetTargetCoords(LookAt(vinyls.Edited!, now, isOtherSide) with { Z = distance });
        // Between what is written above and the tools below.
        if (IsTrying) return;
        // One on the hood would lie below the picture for who looks at the middle of the car.
        camera.lookAt = FromMiddle(vinyls.Edited!);
    }

    Vector3 FromMiddle(Vinyl vinyl) =>
        vinyl.Normal.Y > 0.7f ? (Car.visibleRoot.Transform.PointToWorld(vinyl.Place) - Car.visibleRoot.Transform.Position) with { Y = vinyl.Place.Y } : vinyl.Place.Y * Vector3.UnitY;

    /// <summary>Round the car when it is on another side.</summary>
    Vector4 LookAt(Vinyl vinyl, Vector4 now, bool isOtherSide)
    {
        // What lies flat is read from where its lower edge is.
        if (vinyl.Normal.Y > 0.7f && isOtherSide) return now with { X = now.X + Turn(now.X, YawTo(-vinyl.Up)), Y = (DecalPoint)vinyl.Save.decalPointIndex == DecalPoint.Top ? FromHighAbove : FromAbove };
        if (vinyl.Normal.Y > 0.7f) return now with { Y = MathF.Max(now.Y, 24) };
        float square = YawTo(vinyl.Normal), straight = YawTo(vinyl.Place), between = Turn(square, straight);
        // At an end of the car it would lie beyond the picture for who looks at its side.
        float most = MathF.Asin(MathF.Min(FarthestAside / (vinyl.Place with { Y = 0 }).Length(), 1)) * (180 / MathF.PI);
        bool isSeen = MathF.Abs(Turn(now.X, square)) < 45 && MathF.Abs(Turn(now.X, straight)) < most;
        return now with { X = isSeen ? now.X : now.X + Turn(now.X, square + MathF.CopySign(MathF.Max(MathF.Abs(between) - most, 0), between)), Y = isOtherSide ? Level : now.Y };
    }

    /// <summary>Straight before it.</summary>
    Vector2 SeenFrom(Vinyl vinyl) => vinyl.Normal.Y > 0.7f ? new Vector2(YawTo(-vinyl.Up), FromAbove) : new Vector2(YawTo(vinyl.Normal), Level);

    static float Turn(float from, float to) => MathF.IEEERemainder(to - from, 360);
    float YawTo(Vector3 direction) => Car.visibleRoot.Transform.DirectionToWorld(direction) is var way ? MathF.Atan2(-way.X, -way.Z) * (180 / MathF.PI) : 0;

    void Press()
    {
        Vinyl vinyl = vinyls.Edited!;
        bool isFresh = tools.InHand.Price > 0 || vinyl.Save.imageId == shop.New;
        if (!KeepEdited()) return;
        ShowShelf();
        if (!isFresh) return;
        shop.New = null;
        Unveil("tuning_vinyls", isWholeCar: true, (FromMiddle(vinyl), SeenFrom(vinyl)));
    }

    bool KeepEdited()
    {
        int price = tools.InHand.Price;
        switch (tools.InHand.TryKeep())
        {
            case EPurchaseResult.Success: break;
            case EPurchaseResult.NotEnoughMoney:
                Refusal.Money(World, RLM.Translate("vinyls_text"), price);
                return false;
            default:
                PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_vinyl_off_car"));
                return false;
        }
        if (price > 0) World.asmSounds?.PlayPurchased();
        World.sceneService.SaveGame();
        return true;
    }

    void Remove()
    {
        if (!tools.InHand.IsNew) World.happenings.Tell(What.VinylRemoved, vinyls.Edited!.Save.imageId ?? "");
        vinyls.StopAndDelete();
        World.sceneService.SaveGame();
        ShowShelf();
    }

    void GoOn()
    {
        question.Active = false;
        tools.TakeKeys();
    }

    void Ask()
    {
        question.Active = true;
        Stage.Interface.Focus.Take(goOnBtn.Object.Get<Button>());
    }

    void Drop()
    {
        tools.InHand.Drop();
        if (Object.ActiveInTree) ShowShelf();
    }
}
