/*
 * Moves the player between walking around the car and driving it. The two commands are registered
 * in actionsMap and mirror each other: sitting in parents the player to the car's visible root,
 * hands control to the car and starts a routine that eases him into the seat, while leaving
 * unparents him, stops the car and puts him on the ground beside it. Both rely on
 * state.flags.IsInCar to refuse a second entry or an exit on foot.
 */
namespace Kestrum;

/// <summary>In and out of the car.</summary>
public sealed partial class PlayerController
{
    const float SeatIntoCarTime = 0.45f;

    void AddDrivingCommands()
    {
        actionsMap[ECommand.SitIntoCar] = CommandSitIntoCar;
        actionsMap[ECommand.ExitCar] = CommandExitCar;
    }

    public void CommandSitIntoCar()
    {
        // CheckReady stands last because it prints a message, which should appear only when there
        // is a car and he is not yet in it.
        if (state.flags.IsInCar || car == null || !CheckReady(car)) return;
        TransformStandingUp();
        Stop();
        characterController.Enabled = false;
        (state.flags.IsInCar, state.flags.CarFPSMode, state.flags.movementBlocked, state.flags.IsWalking, state.flags.isMoving) = (true, true, true, false, false);
        WorldState.AssembleBlocked = true;

        car.State.isInsideGarage = false;
        car.DriverDoor?.ForceClose();
        car.EnterState(ECarViewState.FreeDrive);
        car.Quorv.SetCanControl(true);
        Quorv_SceneManager.Instance.RegisterPlayer(car.Quorv);
        car.Quorv.Engine?.StartEngine();
        // Must precede the slide, which reads and writes local positions and so needs the car's
        // root as parent already.
        Object.SetParent(car.visibleRoot);
        StartRoutine(SlideIntoSeat(car));
        sm!.EnterOnNewLayer<StateDesert>();
    }

    public void CommandExitCar()
    {
        // Refused without a message while the car's highSpeedToExit is set.
        if (!state.flags.IsInCar || car == null || car.State.highSpeedToExit) return;
        Object.SetParent(null);
        Quorv_SceneManager.Instance.DeRegisterPlayer();
        car.Quorv.StopInputsAndDisable();
        car.Quorv.KillEngine();
        car.EnterState(ECarViewState.Assembling);
        PlaceNear(car);
        // Cleared before SetCarView, which passes these flags on to the arms.
        state.flags.IsInCar = false;
        SetCarView(fromSeat: false);
        WorldState.AssembleBlocked = false;
        sm!.EnterOnNewLayer<StateAssembling>();
    }

    /// <summary>From his own eyes, with his hands on the wheel, or from outside.</summary>
    public void SetCarView(bool fromSeat)
    {
        // The flag is stored even when no PlayerAnimator is found; only the arms are skipped then.
        state.flags.CarFPSMode = fromSeat;
        if (Object.GetInTree<PlayerAnimator>() is not { } arms) return;
        arms.UpdateState(state.flags);
        arms.SetSteeringWheelTargets(fromSeat ? car?.visibleRoot.GetInTree<SteeringWheelHandsTarget>() : null);
    }

    /// <summary>Says what is missing.</summary>
    bool CheckReady(CarView view)
    {
        // A view without an Assembler counts as not ready, and missing wheels or engine give the
        // same message.
        if (view.Assembler?.AllWheelsInstalled() == true && view.State.engineAttached) return true;
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_cant_start_engine", 2, 1));
        return false;
    }

    IEnumerator<Wait> SlideIntoSeat(CarView view)
    {
        Vector3 from = Transform.LocalPosition, eyes = view.visibleRoot.FindBelow("head")?.Transform.LocalPosition ?? new Vector3(-0.35f, 1.13f, -0.1f);
        // Subtracts the height of rotatable, so that it, not the player's root, ends level with
        // the eyes.
        Vector3 to = eyes - new Vector3(0, rotatable.LocalPosition.Y, 0);
        Quaternion turned = Transform.LocalRotation, look = rotatable.LocalRotation;
        for (float share = 0; share < 1; share += Stage.Clock.FrameSeconds / SeatIntoCarTime)
        {
            // Eases in and out: a share of 0.25 gives about 0.16, 0.5 gives 0.5.
            float eased = share * share * (3 - 2 * share);
            Transform.SetLocalPose(Vector3.Lerp(from, to, eased), Quaternion.Slerp(turned, Quaternion.Identity, eased));
            rotatable.LocalRotation = Quaternion.Slerp(look, Quaternion.Identity, eased);
            yield return Wait.Frame;
        }
        // The loop ends once share reaches 1 without posing for it, so the exact end is set here.
        Transform.SetLocalPose(to, Quaternion.Identity);
    }

    /// <summary>On the driver's side, or wherever there is room.</summary>
    void PlaceNear(CarView view)
    {
        Transform at = view.Transform;
        Vector3 place = at.Position;
        // Tries both sides, then the two ends, and stops at the first spot where the sphere
        // touches nothing. If all four are taken, the last one stands.
        foreach (Vector3 aside in (Vector3[])[new(-1.75f, 0.3f, 0.2f), new(1.75f, 0.3f, 0.2f), new(0, 0.3f, -3), new(0, 0.3f, 3)])
        {
            place = at.PointToWorld(aside);
            if (Stage.Physics.OverlapSphere(place + Vector3.UnitY * 0.7f, 0.4f, LayerMask.Of(Layer.Default, Layer.Ground), near) == 0) break;
        }
        // Starts 1 above the spot and reaches 5 down, so it finds a floor up to 4 below; without a
        // hit the spot is kept.
        if (Stage.Physics.Ray(place + Vector3.UnitY, -Vector3.UnitY, 5, LayerMask.Walkable, out Hit floor)) place = floor.Point;
        SetPoint(place, at.Rotation);
    }

    /// <summary>
    /// Reused buffer for the overlap test; just the returned count matters, not the contents.
    /// </summary>
    readonly Collider[] near = new Collider[4];
}
