namespace Kestrum;

/// <summary>Raises and lowers a car with the platform below it.</summary>
public sealed class CarLiftController(CarLiftView view, CarView car, EngineHoistView? engineHoist)
{
    const float Hurry = 4;

    readonly Collider[] inTheWay = new Collider[16];
    float carOffsetY;
    Quaternion turn = Quaternion.Identity;

    public CarLiftView View => view;
    Transform carTr => car.Transform;

    /// <summary>The player holds a button: the car stands on the platform and nowhere else, with its nose where he parked it.</summary>
    public void LockCarToLiftToMove(bool goingUp)
    {
        if (view.isLoweredAllTheWay) turn = Angles.ToRotation(new Vector3(0, Vector3.Dot(carTr.Forward, view.carCenter.Forward) < 0 ? 180 : 0, 0));
        car.world.happenings.Tell(What.LiftUsed);
        if (goingUp) car.world.asmSounds?.PlayLiftUp();
        else car.world.asmSounds?.PlayLiftDown();
        view.SetCollidersState(true);
        WarpCarToLift();
    }

    /// <summary>False once it can go no higher.</summary>
    public bool Raise()
    {
        Move(view.moveSpeed);
        return view.CurrentHeight < view.moveLimits.Y;
    }

    /// <summary>False once it can go no lower, or somebody stands below.</summary>
    public bool Lower(bool hurries = false)
    {
        if (CheckOverlap())
        {
            PlayerMessages.Self?.KeepSaying(new PrintMsgArgs(RLM.Translate("id_get_from_under_lift")));
            SyncTr();
            return false;
        }
        Move(hurries ? -view.moveSpeed * Hurry : -view.moveSpeed);
        return view.CurrentHeight > view.moveLimits.X;
    }

    /// <summary>By itself, for who waits to get in.</summary>
    public IEnumerator<Wait> BringDown()
    {
        LockCarToLiftToMove(goingUp: false);
        while (!CheckOverlap() && Lower(hurries: true)) yield return Wait.Frame;
        Release();
    }

    /// <summary>The car stays on the arms, whatever pushes it; only who drives it off makes it move by itself.</summary>
    public void Release() => car.world.asmSounds?.StopCurrentLiftSound();

    public void WarpCarToLift()
    {
        car.DisablePhysics();
        SyncTr();
    }

    /// <summary>The car goes where the platform is.</summary>
    public void SyncTr() => carTr.SetPose(view.carCenter.Position + Vector3.UnitY * carOffsetY, view.carCenter.Rotation * turn);

    /// <summary>Fits the lift to where this car stands on the ground.</summary>
    public void SetLowestPoint(Transform point)
    {
        view.CarryAlong = null;
        view.SetY(view.moveLimits.X);
        carOffsetY = point.Position.Y - view.carCenter.Position.Y;
        view.CarryAlong = SyncTr;
    }

    /// <summary>Whether the player stands below the car.</summary>
    public bool CheckOverlap()
    {
        Box box = view.boxForOverlaps;
        return box.pivot is { } pivot
            && view.Stage.Physics.OverlapBox(pivot.Position + box.center, box.size, pivot.Rotation, view.playerMask, inTheWay) is > 0 and var count
            && HasPlayer(count);
    }

    bool HasPlayer(int count)
    {
        for (int i = 0; i < count; i++)
            if (inTheWay[i] is Walker)
                return true;
        return false;
    }

    void Move(float speed)
    {
        view.SetY(Math.Clamp(view.CurrentHeight + speed * view.Stage.Clock.RealFrameSeconds, view.moveLimits.X, view.moveLimits.Y));
        // It stands at the car, which leaves.
        if (engineHoist.IsAlive() && engineHoist.Object.Parent != null && !engineHoist.prop.isHeld) engineHoist.prop.LetGo();
        view.TellHeight();
    }
}
