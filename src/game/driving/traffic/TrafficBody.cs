/*
 * Keeps a physical car with a simple model hung below it, and lends both to one town car after
 * another. Wake sets it on the road at the speed its driver had. In each physics step Drive then
 * turns the wished speed and side into wheel and pedals, while Show sets lights and horn, and
 * ShowDetails chooses which of the two models is drawn. The timers for being stuck, lost or
 * blocked advance only in Drive, and Wake clears them for the next driver.
 */
namespace Kestrum;

/// <summary>A whole car for somebody of the town who comes near the player. It does with wheel and pedals what its driver wishes.</summary>
sealed class TrafficBody
{
    const float Wheelbase = 2.6f, LooksAhead = 4.5f, LooksFurther = 0.45f;
    const float SwingsOutBelow = 3, LooksBeside = 2.2f; // m/s, metres: whoever has stopped before something turns the wheel as far as it goes
    const float Degrees = 180 / MathF.PI;
    const float Foot = 0.65f, FootThatHolds = 0.6f, FootThatReverses = 0.8f;
    const float UntilStuck = 2.5f, BacksFor = 1.6f; // seconds
    const string Driver = "driver";
    const float UntilFelt = 3, Remembers = 10; // seconds
    const float Tipped = 0.5f, OffRoad = 8, UntilLost = 8;

    readonly Quorv_CarController car;
    readonly Quorv_Inputs wishes = new();
    readonly TrafficColorView colors, simpleColors;
    readonly List<MeshView> details = new(80);
    readonly SceneObject simple;
    readonly SceneObject? driver;
    float wheel, stuck, backing, lost, against, felt;

    public TrafficBody(Quorv_CarController car, Template far)
    {
        this.car = car;
        colors = car.Object.Get<TrafficColorView>()!;
        car.Object.GetInTree(details, includeInactive: true);
        // Views already switched off are left out, or ShowDetails would turn them on. The simple
        // model is spawned only afterwards, so its views are not in the list either.
        details.RemoveAll(static view => !view.Enabled);
        driver = car.Object.FindBelow(Driver);
        simple = far.Spawn(car.Object);
        simpleColors = simple.Get<TrafficColorView>()!;
        car.Object.Active = simple.Active = false;
    }

    public Quorv_CarController Car => car;

    /// <summary>He will not get back by himself.</summary>
    public bool IsLost => lost > UntilLost;

    public void Wake(Vector3 place, Quaternion turn, float speed, Color paint)
    {
        (wheel, stuck, backing, lost, against, felt) = (0, 0, 0, 0, 0, 0);
        colors.Paint(paint);
        simpleColors.Paint(paint);
        car.Transform.SetPose(place, turn);
        car.Object.Active = true;
        Quorv.Transport(car, place, turn);
        car.RB.Velocity = Vector3.Transform(new Vector3(0, 0, speed), turn);
        // Wheels at rest would drag on a moving car. At 9 m/s a radius of 0.3 m gives 30 radians a
        // second, and times 30/pi about 286 rpm.
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) wheel.WheelCollider.SetRpm(speed / wheel.WheelCollider.Radius * (30 / MathF.PI));
        car.Inputs!.OverrideInputs(wishes);
        car.SetEngine(true);
        car.SetCanControl(true);
        car.speed = speed * 3.6f;
        car.Gearbox?.ShiftToGear(car.Gearbox.FindGoodGear());
    }

    public void Sleep()
    {
        car.Audio?.Honks = false;
        // The same car is used again, and the next driver must not start with these dents.
        car.Damage?.Repair();
        car.Object.Active = false;
    }

    public void Drive(TrafficRoad road, TrafficDriver driver, float seconds)
    {
        RoadUser me = driver.Me;
        float speed = car.speed / 3.6f;
        // An Up.Y below 0.5 is a tilt of more than 60 degrees. One good step sets lost back to 0,
        // so only unbroken trouble counts.
        bool isBad = car.Transform.Up.Y < Tipped || MathF.Abs(me.Aside) > OffRoad || me.IsAway;
        lost = isBad ? lost + seconds : 0;

        // A nearer point makes a sharper turn: at 2 m/s it lies 3.1 m ahead while passing,
        // otherwise 5.4 m.
        float ahead = (driver.IsPassing && speed < SwingsOutBelow ? LooksBeside : LooksAhead) + MathF.Max(speed, 0) * LooksFurther;
        Vector3 to = car.Transform.PointToLocal(road.Line.Place(me.Along + ahead * driver.Way, driver.Side));
        if (BackUp(to.X, speed, driver.Speed, seconds)) return;
        // The arc through a point has the curvature 2x / (x² + z²). For x = 1 and z = 9 that is
        // 0.024, which needs 3.6 degrees of steering; at 36 km/h the factor 1.56 makes it 5.7,
        // then taken as a share of furthest.
        float arc = 2 * to.X / MathF.Max(to.X * to.X + to.Z * to.Z, 1), kmh = MathF.Abs(car.speed);
        float furthest = car.FrontAxle!.maxSteerAngle * car.Inputs!.steeringCurve.Evaluate(kmh);
        float wanted = driver.Speed < 0 ? AlongRoadBackwards(road, driver) : to.Z < 0 ? MathF.CopySign(1, to.X) : Math.Clamp(MathF.Atan(Wheelbase * arc) * Degrees * (1.2f + kmh * 0.01f) / furthest, -1, 1);
        FeelBehind(me, driver.Speed, speed, seconds);
        wishes.steerInput = wheel = Smooth.Towards(wheel, wanted, 4 * seconds);
        UsePedals(driver.Speed, speed);
    }

    /// <summary>From some way off nobody sees that it has seats, screws and somebody in it; drawing them costs more than all else about it.</summary>
    public void ShowDetails(bool on)
    {
        // Dents are on the detailed car, so it stays drawn at any distance while it has them.
        on |= car.Damage is { IsDented: true };
        if (simple.Active != on) return;
        simple.Active = !on;
        foreach (MeshView part in details) part.Enabled = on;
        driver?.Active = on;
    }

    public void Show(TrafficDriver driver, bool isDark)
    {
        car.Audio?.Honks = driver.Honks;
        (car.LightsFlags.lowBeamHeadlights, car.LightsFlags.highBeamHeadlights) = (isDark || driver.Flashes, driver.Flashes);
        (car.LightsFlags.indicatorsLeft, car.LightsFlags.indicatorsRight) = (driver.Signals < 0, driver.Signals > 0);
        car.LightsFlags.indicatorsAll = lost > 1;
    }

    /// <summary>Whoever backs up wants to stand straight in his lane again.</summary>
    float AlongRoadBackwards(TrafficRoad road, TrafficDriver driver)
    {
        Vector3 ahead = car.Transform.DirectionToLocal(road.Line.Forward(driver.Me.Along) * driver.Way);
        // In reverse the nose swings against the wheel, hence the minus. Full lock is reached at
        // 0.5, when the car stands 30 degrees off the lane.
        return Math.Clamp(-2 * ahead.X, -1, 1);
    }

    /// <summary>There may be more behind him than other cars.</summary>
    void FeelBehind(RoadUser me, float wished, float speed, float seconds)
    {
        // Wishing to reverse and hardly moving for 3 seconds counts as blocked, and that is
        // remembered for 10.
        against = wished < 0 && speed > -0.25f ? against + seconds : 0;
        if (against > UntilFelt) (against, felt) = (0, Remembers);
        felt -= seconds;
        me.IsBlockedBehind = felt > 0;
    }

    void UsePedals(float wished, float speed)
    {
        wishes.handbrakeInput = 0;
        if (wished < -0.3f)
        {
            (wishes.throttleInput, wishes.brakeInput) = (0, speed > wished ? FootThatReverses : 0);
            return;
        }
        float more = wished - speed;
        bool stops = wished < 0.3f && speed < 1.5f;
        // Throttle fades to 0 just where braking begins, at 0.4 m/s too fast, so the two never
        // overlap. At 2.4 m/s too fast the brake is at 0.5.
        wishes.brakeInput = stops ? FootThatHolds : more < -0.4f ? Math.Clamp((-more - 0.4f) * 0.25f, 0, speed < 3 ? FootThatHolds : 1) : 0;
        wishes.throttleInput = wishes.brakeInput > 0 ? 0 : Math.Clamp(more * 0.45f + 0.18f, 0, Foot);
    }

    /// <summary>Whoever pushes against a wall tries it once more from further back.</summary>
    bool BackUp(float aside, float speed, float wished, float seconds)
    {
        stuck = wished > 1.5f && MathF.Abs(speed) < 0.4f ? stuck + seconds : 0;
        if (stuck > UntilStuck) (stuck, backing) = (0, BacksFor);
        if (backing <= 0) return false;
        // The brake pedal is what reverses, as in UsePedals. The wheel is turned away from the
        // point ahead, which brings the nose towards it.
        backing -= seconds;
        (wishes.throttleInput, wishes.brakeInput, wishes.steerInput) = (0, 1, -MathF.Sign(aside) * 0.8f);
        return true;
    }
}
