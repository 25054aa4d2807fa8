namespace Kestrum;

/// <summary>While the player drives: what he sees, where he looks, and the way out.</summary>
public sealed class DriversPlace : Component, IEveryFrame
{
    const float FurthestSide = 115, FurthestUp = 30, FurthestDown = 45;
    const float LooksAheadAgain = 2; // seconds
    const float LooksDown = 8; // so that hands and dials are in the picture
    const float DrivesOn = 25; // km/h
    const float OverShoulder = 164, LeansAside = 0.27f; // past the headrest

    /// <summary>The views from outside. Switched off, the player sees through his own eyes.</summary>
    public Quorv_Camera view = null!;
    public SceneObject display = null!;

    Vector2 look;
    float atRest;
    bool looksBack;

    /// <summary>Under a roof nobody looks from above or from afar: until he is out of the door he is behind his car.</summary>
    bool waitsForRoom;
    Gear? inGear; // while he is in the settings
    readonly ViewToDriveBy driven = new();

    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithSounds sound = null!;
    [Handed] readonly IWithAttention screens = null!;
    [Handed] readonly WorldData records = null!;
    [Handed] readonly IWithSaves saves = null!;

    DrivingSaves Chosen => DrivingSaves.Of(saves.ds);

    protected override void OnEnabled()
    {
        display.Active = true;
        Quorv_InputManager.OnChangedCamera += ChangeView;
        Quorv_InputManager.OnLookBackCamera += LookBack;
        view.OnCameraModeUpdated += TakeNext;
        view.OnZoomed += KeepZoom;
        view.TakeUpZoom(Chosen.zoom);
        driven.Take(Chosen.isSeenFromOutside, Chosen.view);
        ShowChosen();
        records.gpd.OnGearboxUseStateChanged += GiveLever;
        GiveLever(records.gpd.useGearbox);
        if (inGear is { } gear) world.player?.car?.Quorv.Gearbox?.Selector?.SetGear(gear);
    }

    protected override void OnDisabled()
    {
        Quorv_InputManager.OnChangedCamera -= ChangeView;
        Quorv_InputManager.OnLookBackCamera -= LookBack;
        view.OnCameraModeUpdated -= TakeNext;
        view.OnZoomed -= KeepZoom;
        records.gpd.OnGearboxUseStateChanged -= GiveLever;
        looksBack = false;
        // The next drive does not begin with a film.
        if (world.player is not { state.flags.IsInCar: true } && ViewToDriveBy.OnlyShows(Chosen.view)) Choose(driven.FromOutside, driven.View);
        inGear = world.player is { state.flags.IsInCar: true } driver ? driver.car?.Quorv.Gearbox?.Selector?.Position : null;
        Lean(0);
        if (world.player?.car is { } car) GearSelector.Take(car.Quorv);
        if (display.IsAlive()) display.Active = false;
        if (view.IsAlive() && Enabled) view.Object.Active = false;
    }

    public void EveryFrame(float seconds)
    {
        if (world.player is not { car: { } car } player) return;
        Quorv_InputManager commands = Quorv_InputManager.Instance;
        commands.IsCovered = screens.attention?.IsFree(Holds.Mouse) == false;
        if (waitsForRoom && !car.State.isInsideGarage) ShowChosen();
        if (commands.WantsOut) player.Seat.CommandExitCar();
        // Whoever only tries his seat hears the workshop's tune to its end.
        if (MathF.Abs(car.Quorv.speed) > DrivesOn) sound.music?.musicType = EMusicType.Racing;
        if (driven.IsWantedBack(Quorv_InputManager.Instance.GetInputs(), view.Object.Active, view.Object.Active ? view.cameraMode : Quorv_Camera.CameraMode.TPS, seconds))
        {
            Choose(driven.FromOutside, driven.View);
            ShowChosen();
        }
        if (!view.Object.Active) LookRound(player, car.Quorv, seconds);
    }

    void LookRound(PlayerController player, Quorv_CarController car, float seconds)
    {
        Vector2 move = Quorv_InputManager.Instance.GetInputs().mouseInput * records.gpd.rotationSpeedMultiplier;
        atRest = move == Vector2.Zero ? atRest + seconds : 0;
        look = new Vector2(Math.Clamp(look.X + move.X, -FurthestSide, FurthestSide), Math.Clamp(look.Y - move.Y, -FurthestUp, FurthestDown));
        if (atRest > LooksAheadAgain && MathF.Abs(car.speed) > DrivesOn) look -= look * MathF.Min(seconds * 3, 1);
        Lean(looksBack ? LeansAside : 0);
        player.rotatable.LocalRotation = Angles.ToRotation(looksBack ? new Vector3(0, OverShoulder, 0) : new Vector3(look.Y + LooksDown, look.X, 0));
    }

    void KeepZoom(float far) => Chosen.zoom = far;

    void GiveLever(bool isWanted)
    {
        if (world.player?.car?.Quorv is not { } car) return;
        if (isWanted) GearSelector.Give(car);
        else GearSelector.Take(car);
    }

    void LookBack(bool state) => looksBack = state;

    void Lean(float aside)
    {
        if (world.player?.rotatable is { } head) head.LocalPosition = head.LocalPosition with { X = aside };
    }

    void ChangeView()
    {
        view.useTopCameraMode = world.player?.car is not { State.isInsideGarage: true }; // there it shows the roof
        if (view.Object.Active) return;
        SetView(fromOutside: true);
        Choose(fromOutside: true, Quorv_Camera.CameraMode.TPS);
    }

    /// <summary>Before the views from outside begin anew he is back in his seat.</summary>
    void TakeNext(Quorv_Camera.CameraMode next)
    {
        bool fromOutside = next != Quorv_Camera.CameraMode.TPS;
        if (!fromOutside) SetView(fromOutside: false);
        Choose(fromOutside, next);
    }

    /// <summary>Only his own key does: what films, talks and repairs show meanwhile is not his choice.</summary>
    void Choose(bool fromOutside, Quorv_Camera.CameraMode from) => (waitsForRoom, Chosen.isSeenFromOutside, Chosen.view) = (false, fromOutside, from);

    void ShowChosen()
    {
        DrivingSaves chosen = Chosen;
        waitsForRoom = chosen is { isSeenFromOutside: true, view: Quorv_Camera.CameraMode.FIXED or Quorv_Camera.CameraMode.CINEMATIC or Quorv_Camera.CameraMode.TOP } && world.player?.car is { State.isInsideGarage: true };
        SetView(chosen.isSeenFromOutside, waitsForRoom ? Quorv_Camera.CameraMode.TPS : chosen.view);
    }

    void SetView(bool fromOutside, Quorv_Camera.CameraMode from = Quorv_Camera.CameraMode.TPS)
    {
        view.Object.Active = fromOutside;
        if (world.player is not { car: { } car } player) return;
        player.Seat.SetCarView(fromSeat: !fromOutside);
        view.ChangeCamera(from);
        view.cameraSwitchCount = (int)from;
        if (fromOutside) view.SetTarget(car.Quorv);
        look = Vector2.Zero;
    }
}
