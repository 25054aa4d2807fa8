namespace Kestrum;

/// <summary>Raises and lowers the lift for as long as a button is held. Shows only beside it, and only while the car is there.</summary>
public sealed class CarLiftUI : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    public SceneObject parentObj = null!;
    public ProperButton btnRaise = null!, btnLower = null!;

    /// <summary>The same by keys, for who looks about with the mouse.</summary>
    public Key raiseKey = Key.PageUp, lowerKey = Key.PageDown, padRaise = Key.RightBumper, padLower = Key.LeftBumper;

    Transform? _playerTr;
    CarLiftView _liftView = null!;
    CarLiftController _carLift = null!;
    CarView _carView = null!;
    int way;

    public void Init(Transform player, CarLiftView liftView, CarLiftController carLift, CarView carView) =>
        (_playerTr, _liftView, _carLift, _carView) = (player, liftView, carLift, carView);

    public void EveryFrame(float seconds)
    {
        bool near = _playerTr != null && _carView.State.isInsideGarage && !world.player!.state.flags.IsInCar && world.attention?.IsFree(Holds.Mouse) == true
            && Vector3.DistanceSquared(_playerTr.Position, _liftView.approachPoint.Position) <= _liftView.mintApproachDistance * _liftView.mintApproachDistance;
        if (parentObj.Active != near) parentObj.Active = near;
        if (near) (btnRaise.Interactable, btnLower.Interactable) = (_liftView.CanMoveUp(), _liftView.CanMoveDown());
        Move(near ? Wanted() : 0);
    }

    protected override void OnDisabled() => Move(0);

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
