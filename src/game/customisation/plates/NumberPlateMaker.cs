/*
 * Runs a press whose state follows from Job and currentPlate. With no job and no plate lying
 * there, Use opens the choice; Give stores the chosen plate in Job and opens the editor.
 * Confirming sets isInProgress, and EveryFrame counts timeLeft down until Done moves the data to
 * the loose plates. The finished plate stays as currentPlate until the player takes it, which
 * frees the press. Job lives in the player's data and not in this object, so Init can rebuild the
 * scene from it.
 */
namespace Kestrum;

/// <summary>
/// The press for number plates. A plate is paid for when it is chosen, so from then on it is in the player's record: here
/// while he writes and while it is pressed, and among his loose plates from the moment it is done.
/// </summary>
public sealed class NumberPlateMaker : Usable, IPartShelf, IEveryFrame
{
    const string Faster = "speed_up_plate";
    const float SecondsToRead = 4;

    [Handed] readonly GameWorld world = null!;
    [Authored] Template menu = null!, editor = null!;

    /// <summary>They look down on the plate, while he writes and while he chooses.</summary>
    [Authored] SceneObject closeView = null!, listView = null!;

    /// <summary>Where the plate lies, and where others wait that did not find room on a car.</summary>
    [Authored] Transform editPlatePoint = null!, pile = null!;
    [Authored] Transform lid = null!, die = null!;

    /// <summary>Of the lid in degrees, and of the die in meters.</summary>
    [Authored] Vector3 openedAngle, closedAngle;
    [Authored] float closedY;
    [Authored] float rotateDuration = 0.7f, moveDuration = 0.45f;

    /// <summary>In seconds: long enough to see it work, and how long once a sponsor has helped.</summary>
    [Authored] float duration = 20, helpedDuration = 1;
    [Authored] ChargeGauge gauge = null!;
    [Authored] SoundID? hydraulicSound, readySound;
    [Authored] Offer speedUp = new(), take = new();

    PartSelectionMenu? choosing;
    PlatesUI? writing;
    float openedY;

    /// <summary>
    /// In turn the preview, the plate being written or pressed, and the finished one; Job tells
    /// which.
    /// </summary>
    [NotAuthored] public NumberPlateView? currentPlate { get; private set; }

    public string Title => "select_number_plate";
    public string About => "plates_about";
    /// <summary>
    /// The first list leaves out what begins with ST or CU, so no plate stands in two lists.
    /// </summary>
    public IReadOnlyList<IReadOnlyList<Ware>> Wares => [List("", "ST", "CU"), List("ST"), List("CU")];

    /// <summary>
    /// While a plate is pressed the only offer is speedUp, and that falls away when no sponsor can
    /// help.
    /// </summary>
    public override Offer? MainNow => WorldState.WorksForCustomer ? null : Job.isInProgress ? CanBeHelped ? speedUp : null : IsReady ? take : main;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = !Job.isInProgress || CanBeHelped;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    /// <summary>A finished plate waits for him.</summary>
    bool IsReady => Job.data == null && currentPlate.IsAlive();

    static bool CanBeHelped => Sponsors.OfferThemselves || Sponsors.HavePromised(Faster);

    GlobalPlayerData Player => world.Data.gpd;
    NumberPlateInProgress Job => Player.numberPlateInProgress;

    /// <summary>Everything is where he left it.</summary>
    public void Init()
    {
        // A plate that was being pressed is shown closed at once and goes on with its stored
        // timeLeft; one still being written waits for Use.
        if (Job.data != null)
        {
            LayDown(Job.data);
            if (Job.isInProgress) CloseNow();
        }
        // The first loose plate takes the press if that is empty, and so counts as ready; the
        // others go to the pile.
        foreach (CarNumberPlateData loose in Player.looseNumberPlates.ToArray())
            if (!currentPlate.IsAlive()) LayDown(loose);
            else if (Plates.SpawnNumberPlate(loose.type, pile.Position, pile.Rotation) is { } plate)
            {
                plate.Init(loose);
                plate.prop.SetDynamic();
            }
    }

    public override Need? NeededFor(PlayerController player) =>
        Job.isInProgress || IsReady || player.assembler?.Readiness.CanAddNumberPlate() == true ? null : Need.MoreOfCar;

    public override void Use(PlayerController player)
    {
        // This only ever shortens the wait: with the default of 1 s, 12 s left become 1, while 0.4
        // s stay 0.4.
        if (Job.isInProgress) Sponsors.Ask(Faster, player.world.gameInit, () => Job.timeLeft = MathF.Min(Job.timeLeft, helpedDuration));
        else if (IsReady) player.Hands.PutIntoHand(currentPlate!);
        else if (Job.data != null) Write(player);
        else
        {
            if (!choosing.IsAlive()) choosing = menu.Spawn<PartSelectionMenu>()!;
            choosing.Show(this, player);
        }
    }

    public void Present(Ware? ware)
    {
        // Once there is a job, the plate lying there is a chosen one, and browsing must not clear
        // it away.
        if (Job.data != null) return;
        RemovePlate();
        listView.Active = ware != null;
        if (ware != null) LayDown(new CarNumberPlateData { type = Enum.Parse<ENumberPlateType>(ware.Id) });
    }

    /// <summary>
    /// The job is stored before the editor opens, so as long as it is neither confirmed nor
    /// refunded, Use leads back to writing. timeLeft is filled already but runs only once
    /// isInProgress is set.
    /// </summary>
    public void Give(Ware ware, PlayerController player)
    {
        var made = new CarNumberPlateData { type = Enum.Parse<ENumberPlateType>(ware.Id) };
        (Job.data, Job.timeLeft, Job.isInProgress) = (made, duration, false);
        LayDown(made);
        Write(player);
    }

    public void EveryFrame(float seconds)
    {
        // Once in his hand or destroyed it no longer occupies the press, and IsReady falls.
        if (currentPlate is { prop.isHeld: true } or { IsDestroyed: true }) currentPlate = null;
        if (!Job.isInProgress || !currentPlate.IsAlive()) return;
        Job.timeLeft -= seconds;
        gauge.SetTime(MathF.Max(Job.timeLeft, 0), duration);
        if (Job.timeLeft <= 0) Done();
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        Offer.Check(complaints, nameof(speedUp), speedUp);
        Offer.Check(complaints, nameof(take), take);
        foreach (ENumberPlateType type in Enum.GetValues<ENumberPlateType>())
            if (type != ENumberPlateType.None)
                RLM.CheckText(complaints, nameof(Wares), $"plate_{DesignOf($"{type}")}");
    }

    /// <summary>
    /// Has to be read before CloseNow moves the die, as Done brings it back to this height.
    /// </summary>
    protected override void OnCreated() => openedY = die.LocalPosition.Y;

    protected override void OnDestroyed()
    {
        if (choosing.IsAlive()) choosing.Object.Destroy();
        if (writing.IsAlive()) writing.Object.Destroy();
    }

    void Write(PlayerController player)
    {
        if (!writing.IsAlive()) writing = editor.Spawn<PlatesUI>()!;
        closeView.Active = true;
        // The editor is given two ways out: the plate is pressed, or the money comes back. Both
        // switch closeView off.
        writing.InitAndShow(player, currentPlate!, CloseAndMakePlate, Refund);
    }

    void CloseAndMakePlate()
    {
        closeView.Active = false;
        Job.isInProgress = true;
        OnLookedAway();
        Move(closedAngle, closedY, lidFirst: true);
        gauge.Show(gauge.Transform);
    }

    void CloseNow()
    {
        lid.LocalAngles = closedAngle;
        die.LocalPosition = die.LocalPosition with { Y = closedY };
        gauge.Show(gauge.Transform);
    }

    void Done()
    {
        // The data must reach the loose plates before Job lets go of it. currentPlate is kept,
        // which together with the empty Job makes IsReady true.
        Job.data!.isNew = true;
        Player.looseNumberPlates.Add(Job.data);
        (Job.data, Job.isInProgress) = (null, false);
        Player.numberPlatesMade++;
        world.happenings.Tell(What.PlateMade);
        gauge.Hide();
        Move(openedAngle, openedY, lidFirst: false);
        SoundManager.Inst?.PlayAt(readySound, die.Position);
        PlayerMessages.Say("plate_ready", SecondsToRead);
        world.player?.state.forceDefineCommands = true;
    }

    void Refund()
    {
        closeView.Active = false;
        Job.data = null;
        RemovePlate();
        // The same price that List puts on each ware.
        world.purse.Earn(world.economy.numberPlateCost, RLM.Translate("plate_money_back"));
        world.asmSounds?.PlayPurchased();
    }

    void Move(Vector3 angle, float height, bool lidFirst)
    {
        SoundManager.Inst?.PlayAt(hydraulicSound, die.Position);
        // Stops a movement still under way, so that two do not pull at lid and die.
        Stage.Tweens.Kill(Object);
        Tween turns = lid.TurnLocallyTo(angle, rotateDuration), moves = die.MoveLocallyTo(die.LocalPosition with { Y = height }, moveDuration);
        // Closing turns the lid first, opening moves the die first; either takes 0.7 + 0.45 = 1.15
        // s by default.
        Stage.Tweens.Sequence(Object).Append(lidFirst ? turns : moves).Append(lidFirst ? moves : turns);
    }

    void LayDown(CarNumberPlateData data)
    {
        // Null if no plate could be spawned, and then the next two steps are skipped.
        currentPlate = Plates.SpawnNumberPlate(data.type, editPlatePoint.Position, editPlatePoint.Rotation);
        currentPlate?.Init(data);
        currentPlate?.prop.TurnOffPhysics();
    }

    void RemovePlate()
    {
        if (currentPlate.IsAlive()) currentPlate.Object.Destroy();
        currentPlate = null;
    }

    /// <summary>Those whose name begins like this, and not like that.</summary>
    Ware[] List(string start, params string[] others) =>
    [
        .. world.uiDb.numberPlateIcons.Where(plate => Begins(plate.Key, start) && !others.Any(other => Begins(plate.Key, other)))
            .Select(plate => new Ware($"{plate.Key}", plate.Value, NameOf($"{plate.Key}"), world.economy.numberPlateCost)),
    ];

    /// <summary>
    /// For a type X2 the text of plate_X is put into plates_second; X itself gets plate_X as it is.
    /// </summary>
    static string NameOf(string type) => RLM.Translate($"plate_{DesignOf(type)}") is var name && type.EndsWith('2') ? RLM.TranslateInsert("plates_second", name) : name;

    /// <summary>Two plates of one place differ only in their colors.</summary>
    static string DesignOf(string type) => type.TrimEnd('2');
    static bool Begins(ENumberPlateType type, string start) => $"{type}".StartsWith(start, StringComparison.Ordinal);
}
