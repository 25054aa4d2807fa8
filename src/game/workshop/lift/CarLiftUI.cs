namespace Kestrum;

/// <summary>Raises and lowers the lift for as long as a button is held, for who stands beside it or needs it for his work while the car is there. The keys work anywhere in the workshop, even while nothing asks for them.</summary>
public sealed class CarLiftUI : Component, IEveryFrame
{
    /// <summary>The cosine of 11 degrees: beside the switches is a door that he works at.</summary>
    const float FacesSwitches = 0.98f;

    /// <summary>In metres: whoever has raised the car goes round it and steps out from under it, and wants it down again from there.</summary>
    const float StepsBack = 2;

    [Handed] readonly IWithPlayer world = null!;
    public SceneObject parentObj = null!;
    public ProperButton btnRaise = null!, btnLower = null!;
    public CanvasGroup raiseGroup = null!, lowerGroup = null!;

    /// <summary>The same by keys, for who looks about with the mouse.</summary>
    public Key raiseKey = Key.PageUp, lowerKey = Key.PageDown, padRaise = Key.RightBumper, padLower = Key.LeftBumper;

    Transform? _playerTr;
    CarLiftView _liftView = null!;
    CarLiftController _carLift = null!;
    CarView _carView = null!;
    int way;
    bool isRefused;

    public void Init(Transform player, CarLiftView liftView, CarLiftController carLift, CarView carView) =>
        (_playerTr, _liftView, _carLift, _carView) = (player, liftView, carLift, carView);

    public void EveryFrame(float seconds)
    {
        bool mayMove = _playerTr != null && world.player is { IsInWorkshop: true, state.flags.IsInCar: false } && world.attention?.IsFree(Holds.Mouse) == true;
        bool isOnLift = mayMove && _carView is { State.isInsideGarage: true, IsBesideLift: false };
        bool near = isOnLift
            && (IsAskedFor(world.player!) || Vector3.Distance(_playerTr!.Position, _liftView.approachPoint.Position) <= _liftView.mintApproachDistance + (_liftView.isLoweredAllTheWay ? 0 : StepsBack));
        // A button that he holds must not vanish below his finger.
        bool shown = isOnLift && way != 0 || near && (!_liftView.isLoweredAllTheWay || IsFacingSwitches() || IsWorkBelow(world.player!));
        if (parentObj.Active != shown) parentObj.Active = shown;
        if (shown)
        {
            Offer(btnRaise, raiseGroup, _liftView.CanMoveUp());
            Offer(btnLower, lowerGroup, _liftView.CanMoveDown());
        }
        int wanted = mayMove ? Wanted() : 0;
        if (wanted != 0 && !isOnLift && !isRefused) PlayerMessages.Say("step_park_on_lift");
        isRefused = wanted != 0 && !isOnLift;
        Move(isOnLift ? wanted : 0);
    }

    protected override void OnDisabled() => Move(0);

    /// <summary>There is one way from the floor, and one from the top. The other one, in grey, looked as if the lift were broken.</summary>
    static void Offer(ProperButton button, CanvasGroup group, bool canMove) => (button.Interactable, group.Alpha) = (canMove, canMove ? 1 : 0);

    /// <summary>And at nothing else that he could take or use.</summary>
    bool IsFacingSwitches()
    {
        if (world.player!.state is not { mainCommand: ECommand.None, HeldPart: null }) return false;
        (Vector3 from, Vector3 look) = world.player!.Eyes.GetRay();
        Vector3 toSwitches = _liftView.switches.Position - from;
        return Vector2.Dot(Vector2.Normalize(new Vector2(look.X, look.Z)), Vector2.Normalize(new Vector2(toSwitches.X, toSwitches.Z))) > FacesSwitches;
    }

    /// <summary>Then nobody has to walk to its column, which something may stand before.</summary>
    internal static bool IsAskedFor(PlayerController player) =>
        player.IsInWorkshop && (IsWorkBelow(player) || player.world.assemblingScene?.nextMarker is { active: true, hint: EStepHint.MoveLift });

    /// <summary>A part in his hands or a loose one belongs there, or the old oil has to come out.</summary>
    static bool IsWorkBelow(PlayerController player) =>
        (player.state.HeldPart ?? player.Building.LooseOne) is { } part && player.assembler?.Container.partsConfig.belowFloor.Contains(part.PlaceID) == true
        || player.world.workplace?.Next is { } next && next == player.car?.Tanks.GetTank(ECarLiquidType.Oil)?.drainCap?.Transform;

    int Wanted()
    {
        Input input = Stage.Input;
        bool up = btnRaise.IsDown || input.IsHeld(raiseKey) || input.IsHeld(padRaise), down = btnLower.IsDown || input.IsHeld(lowerKey) || input.IsHeld(padLower);
        return up == down ? 0 : up ? 1 : -1;
    }

    void Move(int wanted)
    {
        if (wanted != way)
        {
            if (way != 0) _carLift.Release();
            if (wanted != 0) _carLift.LockCarToLiftToMove(wanted > 0);
            way = wanted;
        }
        if (way > 0) _carLift.Raise();
        else if (way < 0) _carLift.Lower();
    }
}
