namespace Kestrum;

/// <summary>Between the posts of the lift a driver who comes home sees where his car belongs. Roughly there is enough: it rolls the rest by itself.</summary>
public sealed class ParkOnLift : Component, IEveryFrame, IPhysicsStep
{
    const float ShownFrom = 22, StandsOff = 0.5f, AboveGround = 0.03f; // metres
    const float Beside = 1.2f, Along = 1.5f, AlongOnGas = 0.5f, Turned = 0.87f; // metres, and the cosine of 30 degrees
    const float Fastest = 7, Slow = 2, Rolls = 0.9f; // metres a second
    const float Brakes = 7, GathersPace = 8, Turns = 3, OnPedal = 0.1f; // metres a second, each second; shares a second; of the pedal
    const float Arrived = 0.03f, GivesUpAfter = 4, StaysGreen = 2; // metres, seconds

    [Handed] readonly IWithCar world = null!;
    [Handed] readonly IWithPlayer people = null!;

    [MainField] public CarLiftView lift = null!;

    /// <summary>On the floor, and up at the end that he drives towards.</summary>
    public LineView frame = null!, bar = null!;

    /// <summary>Of a car and some room, and how high the bar is, in metres.</summary>
    public Vector3 size = new(2.2f, 1, 4.8f);
    public Color before = Color.White, there = Color.White;

    Color[] isBefore = [], isThere = [];
    readonly Quorv_Inputs noHands = new();
    CarView? caught;
    bool isWanted, isAtWheel;
    float rollsFor, greenFor;

    /// <summary>It stands there until his foot has been off the pedals.</summary>
    bool hasArrived;

    CarView? Driven => people.player is { state.flags: { IsInCar: true, isDriver: true, isAnimating: false } } && !WorldState.WorksForCustomer && lift.isLoweredAllTheWay
        && world.mainCarView is { IsDriving: true, Assembler.CanDrive: true } car && car.IsAlive() ? car : null;

    protected override void OnStarted()
    {
        Transform.SetPose(lift.carCenter.Position with { Y = lift.Transform.Position.Y + AboveGround }, lift.carCenter.Rotation);
        (float x, float z) = (size.X / 2, size.Z / 2);
        frame.Points = [new(-x, 0, -z), new(x, 0, -z), new(x, 0, z), new(-x, 0, z), new(-x, 0, -z)];
        bar.Points = [new(-x, 0, z), new(-x, size.Y, z), new(x, size.Y, z), new(x, 0, z)];
        (isBefore, isThere) = ([before], [there]);
        Show(false);
    }

    public void EveryFrame(float seconds)
    {
        greenFor -= seconds;
        if (Driven is not { } car)
        {
            LetGo();
            isAtWheel = false;
            Show(false);
            return;
        }
        Vector3 place = Transform.PointToLocal(car.Transform.Position);
        float away = place.XZDistance();
        if (!isAtWheel) TakeWheel(away);
        isWanted |= !car.State.isInsideGarage;
        Show(isWanted && away < ShownFrom || greenFor > 0);
        // He sees the end before his windshield.
        if (caught == null && greenFor <= 0) bar.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, place.Z > 0 ? MathF.PI : 0);
        frame.Colors = bar.Colors = caught != null || greenFor > 0 ? isThere : isBefore;
    }

    public void PhysicsStep(float seconds)
    {
        if (Driven is not { } car) return;
        if (caught == null && isWanted && IsRoughlyThere(car)) Catch(car);
        if (caught != car) return;
        if (!hasArrived) Roll(car, seconds);
        else if (Quorv_InputManager.Instance.GetInputs() is { throttleInput: < OnPedal, brakeInput: < OnPedal }) LetGo();
    }

    protected override void OnDisabled() => LetGo();

    /// <summary>Whoever gets in while it stands there already is about to leave.</summary>
    void TakeWheel(float away)
    {
        isAtWheel = true;
        isWanted = away > StandsOff;
        if (isWanted && away < ShownFrom) News.Tell("step_park_on_lift");
    }

    /// <summary>Whoever comes in too fast would be in the shelf behind it.</summary>
    bool IsRoughlyThere(CarView car)
    {
        Vector3 way = Transform.Position - car.Transform.Position, place = Vector3.Abs(Transform.PointToLocal(car.Transform.Position));
        if (place.X > Beside || MathF.Abs(Vector3.Dot(car.Transform.Forward, Transform.Forward)) < Turned) return false;
        float pace = car.Rb.Velocity.XZDistance();
        if (Vector3.Dot(car.Rb.Velocity, way) > 0 && pace < Fastest && place.Z < AlongOnGas + pace * pace / (2 * Brakes)) return true;
        return pace < Slow && place.Z < Along && Quorv_InputManager.Instance.GetInputs() is { throttleInput: < OnPedal, brakeInput: < OnPedal };
    }

    void Catch(CarView car)
    {
        if (car.Quorv.Inputs is not { } hands) return;
        (caught, hasArrived, rollsFor) = (car, false, 0);
        noHands.handbrakeInput = 0;
        hands.OverrideInputs(noHands);
        hands.overrideExternalInputs = true; // its wheels turn freely
    }

    void Roll(CarView car, float seconds)
    {
        Vector3 way = (Transform.Position - car.Transform.Position) with { Y = 0 }, ahead = car.Transform.Forward, goal = Transform.Forward * MathF.Sign(Vector3.Dot(ahead, Transform.Forward));
        float far = way.Length();
        rollsFor += seconds;
        if (far < Arrived || rollsFor > GivesUpAfter)
        {
            Arrive(car);
            return;
        }
        Vector3 now = car.Rb.Velocity, wanted = way / far * MathF.Min(MathF.Max(now.XZDistance(), Rolls), MathF.Sqrt(2 * Brakes * far));
        car.Rb.Velocity = Vector3.Lerp(now, wanted, MathF.Min(GathersPace * seconds, 1)) with { Y = now.Y };
        car.Rb.TurningVelocity = car.Rb.TurningVelocity with { Y = Vector3.Cross(ahead, goal).Y * Turns };
    }

    void Arrive(CarView car)
    {
        (hasArrived, isWanted, greenFor) = (true, false, StaysGreen);
        noHands.handbrakeInput = 1;
        car.Rb.Velocity = car.Rb.TurningVelocity = Vector3.Zero;
        SmallPraise.Say("praise_parked");
    }

    void LetGo()
    {
        if (caught is { Quorv.Inputs: { } hands } && caught.IsAlive())
        {
            hands.DisableOverrideInputs();
            hands.overrideExternalInputs = false;
        }
        caught = null;
    }

    void Show(bool on)
    {
        if (frame.Object.Active != on) frame.Object.Active = bar.Object.Active = on;
    }
}
