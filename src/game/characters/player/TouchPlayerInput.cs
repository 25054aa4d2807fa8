namespace Kestrum;

/// <summary>Controls for fingers: a stick on the left, looking on the right, and a button for each thing the hands can do.</summary>
public sealed class TouchPlayerInput : Component, IPlayerInput, IEveryFrame
{
    [Authored] JoystickInputUI joystickUI = null!;
    [Authored] InputUI inputUI = null!;
    [Authored] MyButton interactionBtnMain = null!, interactionBtnOther = null!, crouchBtn = null!;
    [Authored] ProperButton otherHand = null!;
    [Authored] Image mainIcon = null!, otherIcon = null!, crouchIcon = null!;

    /// <summary>Seconds. Whoever rests his thumb there means nothing by it.</summary>
    const double Tap = 0.25;

    /// <summary>Seconds. Whoever taps on through somebody's words taps once more when they are over.</summary>
    const double StillReads = 0.6;

    const float Far = 20; // meters

    /// <summary>The cosine of 5 degrees: he taps again on what the last tap has turned him to.</summary>
    const float SameWay = 0.996f;

    internal const float ThumbTurns = 1.4f;

    readonly List<Signpost> signs = [];
    PlayerController? player;
    int? lookingFinger;
    ECommand shownMain;
    double touchedAt = double.NegativeInfinity, wokeAt;
    bool isSitting;

    public event Action<Vector2>? MoveInputReceived, RotationInputReceived;
    public event Action? OnRotationInputStarted, OnRotationInputStopped, CrouchInputReceived, InteractInputReceived, AltInteractInputReceived;

    /// <summary>The finger is needed for aiming.</summary>
    public bool HoldsInteract => false;
    public bool HoldsAltInteract => otherHand.IsDown;

    public void Init(PlayerController player)
    {
        this.player = player;
        UpdateCommandsVisuals(player.state);
    }

    public void EveryFrame(float seconds)
    {
        if (!player.IsAlive()) return;
        if (player.state.commandsDirty || player.state.FirstCommand != shownMain) UpdateCommandsVisuals(player.state);
        SetSeated(player.state.flags.IsInCar);
        if (player.state.flags.IsCrouching == isSitting) return;
        isSitting = !isSitting;
        Show(crouchIcon, isSitting ? ECommand.StandUp : ECommand.Crouch);
    }

    protected override void OnEnabled()
    {
        wokeAt = Stage.Clock.RealSeconds;
        joystickUI.JoystickOutputEvent += OnMove;
        inputUI.OnDownAnyArea += OnDown;
        inputUI.OnUpAnyArea += OnUp;
        inputUI.OnDeltaLeft += OnDrag;
        inputUI.OnDownRight += OnDownRightArea;
        inputUI.OnUpRight += OnUpRightArea;
        inputUI.OnDeltaRight += OnDeltaRotation;
        interactionBtnMain.AddMainCallback(OnInteract);
        interactionBtnOther.AddMainCallback(OnAltInteract);
        crouchBtn.AddMainCallback(OnCrouch);
    }

    protected override void OnDisabled()
    {
        joystickUI.JoystickOutputEvent -= OnMove;
        inputUI.OnDownAnyArea -= OnDown;
        inputUI.OnUpAnyArea -= OnUp;
        inputUI.OnDeltaLeft -= OnDrag;
        inputUI.OnDownRight -= OnDownRightArea;
        inputUI.OnUpRight -= OnUpRightArea;
        inputUI.OnDeltaRight -= OnDeltaRotation;
        OnMove(Vector2.Zero);
    }

    /// <summary>A driver has other things to steer.</summary>
    void SetSeated(bool isInCar)
    {
        if (joystickUI.Object.Active != isInCar) return;
        joystickUI.Object.Active = crouchBtn.Object.Active = !isInCar;
        if (isInCar) inputUI.DisableAll();
        else inputUI.EnableAll();
    }

    void UpdateCommandsVisuals(PlayerState state)
    {
        state.commandsDirty = false;
        ShowButton(interactionBtnMain, mainIcon, shownMain = state.FirstCommand, state.mainOffer);
        ShowButton(interactionBtnOther, otherIcon, state.otherCommand, state.otherOffer);
    }

    void ShowButton(MyButton button, Image icon, ECommand command, Offer? offer)
    {
        button.Object.Active = command != ECommand.None;
        if (offer != null) icon.Sprite = offer.icon;
        else Show(icon, command);
    }

    void Show(Image icon, ECommand command) => icon.Sprite = CommandsUISetter.IconOf(player!.world.uiDb, command, player.state) ?? icon.Sprite;

    void OnMove(Vector2 move) => MoveInputReceived?.Invoke(move);
    void OnInteract() => InteractInputReceived?.Invoke();
    void OnCrouch() => CrouchInputReceived?.Invoke();

    void OnAltInteract() => AltInteractInputReceived?.Invoke();

    void OnDown(Vector3 place) => touchedAt = Stage.Clock.RealSeconds - wokeAt < StillReads ? double.NegativeInfinity : Stage.Clock.RealSeconds;
    void OnDrag(Vector2 way, int pointer) => touchedAt = double.NegativeInfinity;

    /// <summary>A tap on something looks at it, and another one does what the large button would, wherever it is.</summary>
    void OnUp(Vector3 place)
    {
        if (!player.IsAlive() || Stage.Clock.RealSeconds - touchedAt > Tap) return;
        var point = new Vector2(place.X, place.Y);
        if (SignAt(point) is { } sign)
        {
            Follow(sign, player);
            return;
        }
        (Vector3 from, Vector3 way) = player.camera.fpsCamera.RayAt(point);
        // Whoever sprays aims at the next spot.
        if (player.state is { entLookAt: { } seen, entHeldMain: not PaintInstrument } && shownMain != ECommand.None && player.Eyes.WhatIsMeantAt(from, way, byFinger: true)?.Entity == seen) OnInteract();
        else if (!player.state.HoldsSomething() && Vector3.Dot(way, player.state.lastRay.Way) > SameWay && player.Eyes.FindFar(from, way) is var (thing, spot)) player.GoTo(thing, spot);
        else player.Head.TurnTo(from + way * Far);
    }

    /// <summary>Of a part that he carries the first button finds the place by itself; a spray gun he has to turn there. Before that he may have to go elsewhere, such as to the lift, and luggage he brings there.</summary>
    void Follow(Signpost sign, PlayerController player)
    {
        bool goesThere = sign.Thing.IsAlive() && (player.state.entHeldMain is null or Tool || player.Hands.HoldsLuggage || !player.IsOfUse(sign.Thing, 0, mainOnly: true));
        if (shownMain != ECommand.None ? sign.IsAimedAt : !goesThere && player.state.HoldsSomething() && player.state.entHeldMain is not PaintInstrument) OnInteract();
        else if (goesThere) player.GoTo(sign.Thing!, sign.Place);
        else player.Head.TurnTo(sign.Place);
    }

    Signpost? SignAt(Vector2 point)
    {
        signs.Clear();
        Stage.Scenes.FindAll(signs);
        return signs.Find(sign => sign.Rect.OnScreen.Contains(point));
    }

    void OnDownRightArea(Vector3 place, int pointer)
    {
        lookingFinger = pointer;
        OnRotationInputStarted?.Invoke();
    }

    void OnUpRightArea(Vector3 place, int pointer) => OnRotationInputStopped?.Invoke();

    void OnDeltaRotation(Vector2 way, int pointer)
    {
        OnDrag(way, pointer);
        if (pointer == lookingFinger) Look(way);
    }

    /// <summary>A hand is as large before any screen, and a thumb has less way than a mouse.</summary>
    /// <param name="way">To the right and down, in pixels.</param>
    internal void Look(Vector2 way) => RotationInputReceived?.Invoke(way * (ThumbTurns / joystickUI.Rect.Canvas!.Scale));
}
