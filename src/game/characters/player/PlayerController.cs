namespace Kestrum;

/// <summary>
/// The person whose eyes the player looks through. His legs, eyes and hands look after themselves; here is what joins them: the
/// input, and what the two buttons do (Commands).
/// </summary>
public sealed partial class PlayerController : HeroEntity, IEveryFrame, ILateFrame
{
    /// <summary>Keys and fingers.</summary>
    readonly List<IPlayerInput> inputs = [];

    /// <summary>Where the hands hold things; the second one does not nod along with the head.</summary>
    public Transform holdingPoint = null!, holdingPointNoLean = null!;

    /// <summary>Where car parts hang: each knows its own place before the eyes.</summary>
    public Transform partsPoint = null!;
    public PlayerAnimator? animator;

    /// <summary>The head, which nods, and the body, which sinks when he crouches.</summary>
    public Transform rotatable = null!, rootCrouch = null!;
    public Walker characterController = null!;

    [NotAuthored] public GameStateMachine? sm { get; private set; }
    [NotAuthored] public CombinedPlayerCamera camera { get; private set; } = null!;
    [NotAuthored] public CarView? car { get; private set; }
    [NotAuthored] public CarAssembler? assembler { get; set; }

    public Attention attention => field ??= Object.Get<Attention>()!;

    /// <summary>He walks and looks about.</summary>
    public bool DoMove => attention.IsFree(Holds.Legs);

    /// <summary>He notices what he looks at.</summary>
    public bool DoRaycast => attention.IsFree(Holds.Eyes);

    /// <summary>The main button is still down.</summary>
    public bool HoldsMain
    {
        get
        {
            foreach (IPlayerInput input in inputs)
                if (input.HoldsInteract)
                    return true;
            return false;
        }
    }

    /// <summary>And the other one. A finger may lie on its word.</summary>
    public bool HoldsOther
    {
        get
        {
            foreach (IPlayerInput input in inputs)
                if (input.HoldsAltInteract)
                    return true;
            return IsOtherTouched;
        }
    }
    [NotAuthored] public bool IsOtherTouched { get; set; }

    // Each looks after its own.
    public PlayerLegs Legs => field ??= new PlayerLegs(this);
    internal LastSteps Steps => field ??= new LastSteps(this);
    public PlayerHead Head => field ??= new PlayerHead(this);
    public PlayerEyes Eyes => field ??= new PlayerEyes(this);
    public PlayerHands Hands => field ??= new PlayerHands(this);
    public ToolBelt Belt => field ??= new ToolBelt(this);
    public PlayerBuilding Building => field ??= new PlayerBuilding(this);
    public PlayerSeat Seat => field ??= new PlayerSeat(this);
    internal CloserLook Closer => field ??= new CloserLook(this);
    public HeldTakingOff TakesOff => field ??= new HeldTakingOff(this);

    public CarView? Car => car;
    public override Transform Gaze => rotatable;
    internal WalkingConfig config => world.walking;

    float untilLook;

    /// <summary>After the input, before most others.</summary>
    public override int FrameOrder => -50;

    public void Init(GameWorld world, GameStateMachine? sm, CombinedPlayerCamera camera)
    {
        (this.sm, this.camera) = (sm, camera);
        (world.player, world.attention) = (this, attention);
        characterController.Height = config.CharacterHeight;
        AddCommandsToMap();
        Object.Active = true;
    }

    /// <summary>From now on he hears what the player does.</summary>
    public void Activate()
    {
        Enabled = true;
        InputSubscribe();
    }

    public void InputSubscribe()
    {
        if (inputs.Count > 0) return;
        Stage.Scenes.FindAll(inputs, includeInactive: true);
        foreach (IPlayerInput input in inputs)
        {
            input.MoveInputReceived += Legs.OnMoveInput;
            input.RotationInputReceived += Head.OnRotateInput;
            input.CrouchInputReceived += Legs.OnCrouchInput;
            input.InteractInputReceived += OnMainKey;
            input.AltInteractInputReceived += OnAltCommandInput;
        }
    }

    public void InputUnsubscribe()
    {
        foreach (IPlayerInput input in inputs)
        {
            input.MoveInputReceived -= Legs.OnMoveInput;
            input.RotationInputReceived -= Head.OnRotateInput;
            input.CrouchInputReceived -= Legs.OnCrouchInput;
            input.InteractInputReceived -= OnMainKey;
            input.AltInteractInputReceived -= OnAltCommandInput;
        }
        inputs.Clear();
    }

    public void SetPoint(Transform point) => SetPoint(point.Position, point.Rotation);

    public void SetPoint(Vector3 position, Quaternion rotation)
    {
        Transform.SetPose(position, Angles.ToRotation(Angles.Of(rotation) with { X = 0, Z = 0 }));
        Head.LookAhead();
    }

    public void EveryFrame(float seconds)
    {
        if (!DoMove)
        {
            Head.StopLooking();
            return;
        }
        if (!state.flags.rotationBlocked) Head.Turn(seconds);
        if (!state.flags.movementBlocked && characterController.Enabled) Legs.Walk(seconds);
        animator?.UpdateState(state.flags);
    }

    public void LateFrame(float seconds)
    {
        Eyes.NotePicture();
        Closer.Advance(seconds);
        if (IsComingBack && (camera.IsAtEyes || !DoMove)) Arrive();
        // What he asked for is meant for the thing that he saw when he pressed.
        if (DoRaycast && state.currentQueueCommand == ECommand.None && (untilLook -= seconds) <= 0)
        {
            untilLook = PlayerEyes.SecondsBetweenLooks;
            Eyes.RayCast();
            // The same thing may offer something else by now: what a button says must be what it does.
            state.forceDefineCommands = true;
        }
        TakesOff.Advance(Stage.Clock.RealFrameSeconds);
        if (state.currentQueueCommand != ECommand.None)
        {
            ECommand command = state.currentQueueCommand;
            state.currentQueueCommand = ECommand.None;
            ExecuteCommand(command);
        }
        else
        {
            if (ShallDefineCommands())
            {
                (state.lookAtDirty, state.lookDistanceDirty, state.heldItemDirty, state.forceDefineCommands) = (false, false, false, false);
                DefineCommands();
            }
            CheckSurroundings();
        }
    }

    protected override void OnDestroyed() => InputUnsubscribe();
}
