namespace Kestrum;

/// <summary>
/// Beside the views of a driven car: who sees it from outside sees somebody at the wheel, and who looks out of it sees his
/// hands there.
/// </summary>
[Needs<Quorv_Camera>]
public sealed class SeenDriver : Component, ILateFrame
{
    /// <summary>In meters, as in most cars.</summary>
    const float EyesAboveSeat = 0.613f, LowestSeat = 0.14f;

    /// <summary>For each metre that his eyes are lower: such a roof also falls off sooner to the side, and some wear hats.</summary>
    const float BelowLowRoof = 1.6f;

    /// <summary>A top of cloth hangs lower at his hat than sheet metal.</summary>
    const float BelowCloth = 0.1f;

    [Handed] readonly IWithFigure world = null!;

    /// <summary>Hangs from the car, its eyes where the driver has his.</summary>
    [MainField] public Template arms = null!;

    Quorv_Camera view = null!;
    Quorv_CarController? car;
    SceneObject? seated, hands;

    // After the camera has taken up its view.
    public override int FrameOrder => 5_100;

    public void LateFrame(float seconds)
    {
        Quorv_CarController? now = view.cameraTarget.playerVehicle;
        if (!now.IsAlive()) now = null;
        if (now != car) ChangeCar(now);
        if (car != null) Show(view.cameraMode == Quorv_Camera.CameraMode.FPS);
    }

    protected override void OnCreated() => view = Object.Get<Quorv_Camera>()!;
    protected override void OnDisabled() => ChangeCar(null);

    void ChangeCar(Quorv_CarController? next)
    {
        foreach (SceneObject? made in (ReadOnlySpan<SceneObject?>)[seated, hands]) if (made.IsAlive()) made.Destroy();
        (car, seated, hands) = (next, null, null);
    }

    void Show(bool fromSeat)
    {
        SceneObject visible = car!.VisibleRoot;
        if (fromSeat) hands ??= TakeWheel(visible);
        else seated ??= SeatIn(car, world.seatedPlayer);
        if (seated.IsAlive() && seated.Active == fromSeat) seated.Active = !fromSeat;
        if (hands.IsAlive() && hands.Active != fromSeat) hands.Active = fromSeat;
    }

    /// <summary>Null where there is no seat.</summary>
    internal static SceneObject? SeatIn(Quorv_CarController car, Template figure)
    {
        SceneObject visible = car.VisibleRoot;
        // What one sees of a built car hangs beside what drives, and the seats with the latter.
        Transform? place = car.Object.Get<CarView>() is { Seats.seats: [var first, ..] } ? first.seat : visible.FindBelow("sit driver")?.Transform;
        if (place == null) return null;
        SceneObject made = figure.Spawn(visible);
        made.Transform.LocalPosition += car.Transform.PointToLocal(place.Position) - Vector3.UnitY * SlidesDown(visible, place, car.Object.Get<CarView>()?.roof != null);
        return made;
    }

    /// <summary>Below a low roof the driver's eyes are nearer to his seat.</summary>
    internal static float SlidesDown(SceneObject visible, Transform seat, bool hasSoftTop) =>
        visible.FindBelow("head") is { } head
            ? Math.Clamp((EyesAboveSeat - (visible.Transform.PointToLocal(head.Transform.Position) - visible.Transform.PointToLocal(seat.Position)).Y) * BelowLowRoof + (hasSoftTop ? BelowCloth : 0), 0, LowestSeat)
            : 0;

    SceneObject? TakeWheel(SceneObject visible)
    {
        if (view.cameraTarget.HoodCamera is not { } eyes || visible.GetInTree<SteeringWheelHandsTarget>(includeInactive: true) is not { } wheel) return null;
        SceneObject made = arms.Spawn(visible);
        PlayerAnimator own = made.GetInTree<PlayerAnimator>(includeInactive: true)!;
        made.Transform.Position += eyes.Transform.Position - own.eyes.Position;
        (own.chainIkLeft.Target, own.chainIkRight.Target) = (wheel.leftTarget, wheel.rightTarget);
        (own.chainIkLeft.Weight, own.chainIkRight.Weight) = (1, 1);
        return made;
    }
}
