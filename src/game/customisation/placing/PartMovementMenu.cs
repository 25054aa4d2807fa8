/*
 * Lets the player place a plate, strobe light, toy or mounted part by moving it on the screen. The
 * public methods wrap the object in a PlacedThing, and Show sets up buttons, texts and camera for
 * it. From then on EveryFrame applies held tools and keys, while PlacingArea's events feed Take
 * and Drag; both ways end in the thing's own methods, which decide where it may go. They share the
 * field thing, so Show sets it before anything else. OnDisabled clears that state and then calls
 * the caller's completed action.
 */
namespace Kestrum;

/// <summary>What is moved about on the car.</summary>
public enum EMovePartMode { DoorDynamic, Speaker, NumberPlate, Strobe, Toy }

/// <summary>
/// After something was stuck onto the car, the player moves it until it sits right: by dragging it, or with keys. Dragging
/// beside it turns the picture.
/// </summary>
public sealed class PartMovementMenu : HandsOnScreen, IEveryFrame
{
    const string Copy = "duplicate_strobes";
    /// <summary>
    /// KeySpeed and Near are in canvas units and are multiplied by Scale to get pixels; KeyTurn is
    /// in degrees a second. With FollowsAt at 5, a frame of 0.02 s closes a tenth of the camera's
    /// gap to the thing.
    /// </summary>
    const float KeySpeed = 420, KeyTurn = 70, SecondsToNotice = 0.8f, Near = 130, FollowsAt = 5, SnapWithin = 0.4f;

    [Handed] readonly GameWorld world = null!;

    static readonly Vector4 fromTheSeat = new(12, 24, 0.62f, 0);

    readonly List<PlacingTool> tools = [];

    [Authored] PlacingArea area = null!;
    [Authored] LocalizedTextPrinter about = null!, resetWord = null!;
    [Authored] Rect handle = null!;
    [Authored] SceneObject lookKey = null!;
    [Authored] MyButton btnExit = null!, btnReset = null!, btnSnap = null!, btnDuplicate = null!;
    [Authored] Label duplicationCost = null!;
    [Authored] StatsUIUpdater owned = null!;

    /// <summary>Turn round the thing: outside, and in the cabin, where there is no room to stay outside of the car.</summary>
    [NotAuthored] public MenuCameraController outside = null!, inside = null!;

    /// <summary>Where one takes it, on the screen.</summary>
    internal Vector2 Handle => handle.OnScreen.Center;

    PlacedThing? thing;
    MenuCameraController view = null!;
    /// <summary>
    /// An object of its own for the camera to follow, so that the picture can lag behind the thing;
    /// Watch makes it and OnDisabled destroys it.
    /// </summary>
    SceneObject? watched;
    Action? completed;
    /// <summary>
    /// From the pointer to the thing's position, in pixels; null means that a drag turns the
    /// camera.
    /// </summary>
    Vector2? grip;

    /// <summary>The key that fitted the thing also turns it, and is soon down again for its bolts: first he has to see where he is, and let go.</summary>
    bool isKeyStillDown;
    double opened;

    /// <summary>He holds a tool's button.</summary>
    bool works;

    /// <summary>What he wanted does not go, and he reads why.</summary>
    bool isRefused;

    public void ShowNumberplatePlacementUI(PlayerController player, NumberPlateView plate) =>
        Show(player, new ThingOnSurface(player.car!, plate, plate.data!.positionData, plate.socket!.Object, EPlacingTools.Turn | EPlacingTools.Tilt | EPlacingTools.Depth));

    public void ShowStrobeLightPlacementUI(PlayerController player, StrobeLightView strobe) =>
        Show(player, new ThingOnSurface(player.car!, strobe, strobe.data!.positionData, player.car!.visibleRoot, EPlacingTools.Turn | EPlacingTools.Tilt | EPlacingTools.Depth | EPlacingTools.Copies));

    public void PlayToyPosition(PlayerController player, ToyView toy, Action? endCallback) => Show(player, new ToyOnDashboard(toy), endCallback);

    /// <summary>A speaker in its mount.</summary>
    public void ShowCarPartPlacementUI(MainCarPart part, EMovePartMode mode, Action endCallback)
    {
        // Without a player who has an assembler nothing opens, and endCallback is not called.
        if (world.player is not { assembler: { } assembler } player) return;
        CustomPositionPartData data = part.GetMultisocketData()?.customPosition ?? assembler.Container.partsData.GetOrMakeCustomPositionData(part.ID);
        Show(player, new PartInMount(part, data, mode == EMovePartMode.DoorDynamic), endCallback);
    }

    public void EveryFrame(float seconds)
    {
        if (thing == null || !thing.Transform.IsAlive() || Stage.Drawing.Camera is not { } camera) return;
        // Nobody drags with a pad: there the keys below say it all.
        lookKey.Active = Stage.Input.Device == InputDevice.Gamepad;
        about.Object.Active = isRefused || !lookKey.Active;
        float real = Stage.Clock.RealFrameSeconds;
        (Vector3, Quaternion, Vector3) before = Pose;
        bool worked = works;
        works = false;
        foreach (PlacingTool tool in tools)
        {
            if (!tool.IsHeld) continue;
            tool.Work(thing, real);
            works = true;
        }
        // Runs in the first frame after a tool was let go: keys move the thing only while the area
        // has the focus, so it gets it back.
        if (worked && !works && !Stage.Interface.Focus.IsVisible) Stage.Interface.Focus.Take(area);
        int turn = WantedTurn();
        // It can only fall here, and Show raises it again. A turning key pressed at 0.5 s and
        // still held at 0.8 s stays blocked until it is let go.
        isKeyStillDown &= turn != 0 || Stage.Clock.RealSeconds - opened < SecondsToNotice;
        if (area.HasFocus && (thing.Tools & EPlacingTools.Turn) != 0 && turn != 0 && !isKeyStillDown) thing.Turn(new Vector3(0, 0, turn * KeyTurn * real));
        if (area.HasFocus && WantedWay() is var way && way != default) MoveOnScreen(camera, OnScreen(camera) + way * (KeySpeed * Scale * real));
        if (Pose != before) SoundManager.Inst?.Tick();

        handle.Position = OnScreen(camera, thing.Middle) / Scale;
        // While he drags, the picture must not run away below his hand.
        if (grip == null) watched!.Transform.Position = Vector3.Lerp(watched.Transform.Position, thing.Middle, MathF.Min(FollowsAt * real, 1));
    }

    protected override void OnCreated()
    {
        Object.GetInTree(tools, includeInactive: true);
        area.Began += Take;
        area.Moved += Drag;
        area.Ended += () => grip = null;
        area.Wheel += steps => view.Zoom(steps);
        btnExit.AddMainCallback(Close);
        btnReset.AddMainCallback(Reset);
        btnSnap.AddMainCallback(StrobeToBodySnap);
        btnDuplicate.AddMainCallback(Duplicate);
    }

    protected override void OnDisabled()
    {
        if (view.IsAlive()) view.TurnOffVirtualCamera();
        if (watched.IsAlive()) watched.Destroy();
        base.OnDisabled();
        // Taken out first, because the callback may open this menu again: clearing the fields
        // after it would wipe what the new Show had set.
        Action? then = completed;
        (thing, watched, completed, grip) = (null, null, null, null);
        then?.Invoke();
    }

    (Vector3, Quaternion, Vector3) Pose => (thing!.Transform.LocalPosition, thing.Transform.LocalRotation, thing.Transform.LocalScale);

    float Scale => area.Rect.Canvas!.Scale;

    void Show(PlayerController player, PlacedThing placed, Action? endCallback = null)
    {
        (thing, completed, isKeyStillDown, isRefused, opened) = (placed, endCallback, true, false, Stage.Clock.RealSeconds);
        Open(player);
        owned.Init(player.world);
        foreach (PlacingTool tool in tools) tool.Object.Parent!.Active = (placed.Tools & tool.tool) != 0;
        // A plate's tools are 1 + 2 + 4 = 7, so 7 & 16 gives 0 and hides snap and duplicate; a
        // strobe light's 23 & 16 gives 16 and shows them.
        btnSnap.Object.Active = btnDuplicate.Object.Active = (placed.Tools & EPlacingTools.Copies) != 0;
        duplicationCost.Text = player.world.economy.strobeDuplicationCost.ToString("N0", RLM.Culture);
        about.TranslatePrintNow(placed.IsInCabin && placed.SeenFrom == null ? "placing_toy" : "placing_about");
        resetWord.TranslatePrintNow(resetWord.textIdOnAwake = placed.ResetWord);
        Watch(player);
        Stage.Interface.Focus.Take(area);
        Stage.Interface.Focus.PauseKeys(); // he may still tap away at what he has just fitted
    }

    /// <summary>The next press means the thing again, and not the same button.</summary>
    void Reset()
    {
        thing!.Reset();
        Stage.Interface.Focus.Take(area);
    }

    /// <summary>
    /// Outside, the camera takes the spot nearest to a world position. In the cabin it is given
    /// yaw, pitch and distance, taken from SeenFrom if there is one: an offset of (-0.26, 0.31,
    /// 0.64) has length 0.76 and so a pitch of 24 degrees. Its yaw is that of the reversed offset,
    /// as the camera looks back at the thing.
    /// </summary>
    void Watch(PlayerController player)
    {
        // Duplicating shows the copy while the menu is still open, so the target of the light
        // before it may still be there.
        if (watched.IsAlive()) watched.Destroy();
        watched = new SceneObject("watched");
        watched.Transform.Position = thing!.Middle;
        view = thing.IsInCabin ? inside : outside;
        view.target = watched.Transform;
        view.floor = player.Transform.Position.Y;
        if (!thing.IsInCabin) view.SetCoordinatesClosestTo(thing.SeenFrom is { } way ? thing.Transform.Position + way : player.camera.fpsCamera.Transform.Position);
        else if (thing.SeenFrom is { } eye) view.SetTargetCoordsForced(new Vector4(YawOf(-eye), MathF.Asin(eye.Y / eye.Length()) * 180 / MathF.PI, eye.Length(), 0));
        else view.SetTargetCoordsForced(fromTheSeat with { X = fromTheSeat.X + YawOf(player.car!.Transform.Forward) });
        view.TurnOnVirtualCamera();
    }

    static float YawOf(Vector3 way) => MathF.Atan2(way.X, way.Z) * 180 / MathF.PI;

    Vector2 OnScreen(Camera camera) => OnScreen(camera, thing!.Transform.Position);

    static Vector2 OnScreen(Camera camera, Vector3 place) => camera.ToScreen(place) is var seen ? new Vector2(seen.X, seen.Y) : default;

    void MoveOnScreen(Camera camera, Vector2 pixel)
    {
        (Vector3 from, Vector3 way) = camera.RayAt(pixel);
        thing!.MoveAlong(from, way);
    }

    void Take(Pointer pointer)
    {
        Camera camera = Stage.Drawing.Camera!;
        bool isNear = Vector2.Distance(OnScreen(camera, thing!.Middle), pointer.Position) < Near * Scale;
        // Keeps the distance between pointer and thing, so that it does not jump to the finger: a
        // thing at (500, 300) taken at (480, 310) gives (20, -10), and with the pointer at (580,
        // 310) it aims for (600, 300).
        grip = isNear ? OnScreen(camera) - pointer.Position : null;
        if (grip == null) view.OnInputStarted();
    }

    void Drag(Pointer pointer)
    {
        if (grip is not { } held)
        {
            view.Drag(pointer.Delta);
            return;
        }
        (Vector3, Quaternion, Vector3) before = Pose;
        MoveOnScreen(Stage.Drawing.Camera!, pointer.Position + held);
        if (Pose != before) SoundManager.Inst?.Tick();
    }

    Vector2 WantedWay()
    {
        var way = new Vector2(Between(Key.Left, Key.Right) + Between(Key.CrossLeft, Key.CrossRight), Between(Key.Down, Key.Up) + Between(Key.CrossDown, Key.CrossUp));
        // The stick counts only if the keys add up to nothing, which opposite keys do as well.
        return way != default ? way : Stage.Input.LeftStick;
    }

    /// <summary>
    /// From -2 to 2: Q with the left bumper turns twice as fast, Q with R not at all.
    /// </summary>
    int WantedTurn() => Between(Key.R, Key.Q) + Between(Key.RightBumper, Key.LeftBumper);

    int Between(Key less, Key more) => (Stage.Input.IsHeld(more) ? 1 : 0) - (Stage.Input.IsHeld(less) ? 1 : 0);

    StrobeLightView? Strobe => thing?.Transform.Object.Get<StrobeLightView>();

    /// <summary>Neatly beside the nearest other light.</summary>
    void StrobeToBodySnap()
    {
        if (Strobe is not { } strobe || player?.car?.Accessories.strobeLight.GetStrobeClosestToOther(strobe) is not { } other) Refuse("placing_no_other");
        else if (Vector3.Distance(other.Transform.Position, strobe.Transform.Position) > SnapWithin) Refuse("placing_too_far");
        else strobe.StickBeside(other);
    }

    /// <summary>
    /// Sponsors are asked only if the purse cannot pay, and their answer may come when the menu is
    /// gone, hence the IsAlive.
    /// </summary>
    void Duplicate()
    {
        if (player?.assembler is not { } assembler) return;
        // Comes before the payment, so that nobody pays for a light that finds no room.
        if (!assembler.Strobes.PossibleToInstallMoreStrobeLights()) Refuse("msg_max_strobes");
        else if (world.purse.TryPay(world.economy.strobeDuplicationCost, RLM.Translate("strobe")))
        {
            world.asmSounds?.PlayPurchased();
            MakeStrobeDuplicate();
        }
        else if (!Sponsors.OfferThemselves && !Sponsors.HavePromised(Copy)) Refuse("msg_not_enough_money");
        else Sponsors.Ask(Copy, () => this.IsAlive() && MakeStrobeDuplicate());
    }

    void Refuse(string why)
    {
        // Keeps the text visible with a gamepad too, until the next Show lowers it.
        isRefused = true;
        about.TranslatePrintNow(why);
    }

    /// <summary>False when he has no light in his hand any more.</summary>
    bool MakeStrobeDuplicate()
    {
        // The source is held here because the last step makes the copy the current thing. The copy
        // is spawned at the origin; StickBeside gives it its real place.
        if (Strobe is not { } source || player is not { } owner || owner.assembler!.Strobes.SpawnStrobe(source.data!.type, default, Quaternion.Identity) is not { } copy) return false;
        copy.data!.settings.Copy(source.data.settings);
        copy.Install(null, initPosition: false);
        copy.StickBeside(source);
        owner.car!.Accessories.AddStrobeView(copy);
        ShowStrobeLightPlacementUI(owner, copy);
        return true;
    }
}
