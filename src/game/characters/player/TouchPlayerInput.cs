namespace Kestrum;

/// <summary>Controls for fingers: a stick on the left, looking on the right, and a button for each thing the hands can do.</summary>
public sealed class TouchPlayerInput : Component, IPlayerInput, IEveryFrame
{
    [Authored] JoystickInputUI joystickUI = null!;
    [Authored] InputUI inputUI = null!;
    [Authored] MyButton interactionBtnMain = null!, interactionBtnOther = null!, crouchBtn = null!;
    [Authored] ProperButton otherHand = null!;
    [Authored] Image mainIcon = null!, otherIcon = null!, crouchIcon = null!;

    PlayerController? player;
    int? lookingFinger;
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
        if (player.state.commandsDirty) UpdateCommandsVisuals(player.state);
        SetSeated(player.state.flags.IsInCar);
        if (player.state.flags.IsCrouching == isSitting) return;
        isSitting = !isSitting;
        Show(crouchIcon, isSitting ? ECommand.StandUp : ECommand.Crouch);
    }

    protected override void OnEnabled()
    {
        joystickUI.JoystickOutputEvent += OnMove;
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
        ShowButton(interactionBtnMain, mainIcon, state.mainCommand, state.mainOffer);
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

    void OnDownRightArea(Vector3 place, int pointer)
    {
        lookingFinger = pointer;
        OnRotationInputStarted?.Invoke();
    }

    void OnUpRightArea(Vector3 place, int pointer) => OnRotationInputStopped?.Invoke();

    void OnDeltaRotation(Vector2 way, int pointer)
    {
        if (pointer == lookingFinger) RotationInputReceived?.Invoke(way);
    }
}
