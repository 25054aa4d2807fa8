namespace Kestrum;

/// <summary>
/// Drives a car along a line: fast where it is straight, slow enough where it bends, past others where there is room and behind
/// them where there is none. It has what a player has, wheel and pedals. Files beside this one: Speed, Passing, Sight, Trouble, Parking, Pursuit.
/// </summary>
public sealed partial class Quorv_AI : Component, IPhysicsStep
{
    const float Wheelbase = 2.6f, CarLength = CarsOnLine.Place.Length, CarWidth = CarsOnLine.Place.Width;
    const float LooksAhead = 4, LooksFurther = 0.36f; // metres, and per m/s
    const float ToSide = 0.002f, Learns = 0.001f; // one over metres, for each metre beside his side of the road
    const float GentleFoot = 0.45f, QuickFoot = 7; // the second one a second
    const float CarefulInBends = 1.1f, CarefulOnBrakes = 0.35f, LiftsEarlier = 0.8f, PressesFor = 4; // for whoever has no skill at all; the last two in seconds
    const float Eased = 0.1f, Spares = 0.7f, LeastGas = 0.78f; // the first one of his skill, the others of the pedal
    const float Degrees = 180 / MathF.PI;

    readonly Quorv_Inputs wishes = new();
    Quorv_CarController car = null!;
    CarsOnLine road = null!;
    CarsOnLine.Place me = null!;
    DrivingLine line = null!;
    DriverHabits habits = null!;
    Random chance = null!;
    float wheel, drifted, braking, reaction, gas, mostGas = 1, inBends, best = 1;

    /// <summary>He has arrived: on a closed line he drives on at leisure unless he parks, on others he comes to rest.</summary>
    [NotAuthored] public bool rollsOut;

    /// <summary>1 is as he usually drives through bends; more is his best day: never more than his tires hold.</summary>
    [NotAuthored] public float effort = 1;

    public CarsOnLine.Place Where => me;

    /// <summary>The same seed makes him make the same mistakes.</summary>
    /// <param name="skill">Of what he could do on his best day.</param>
    public void Begin(Quorv_CarController own, CarsOnLine road, DriverHabits habits, int seed, float skill = 1)
    {
        (car, this.road, this.habits, line) = (own, road, habits, road.Line);
        chance = new Random(seed);
        (untilMistake, untilBetter) = (UntilNextMistake(), Settles); // or all of them would miss the first corner
        me = road.Cars.FirstOrDefault(place => place.Car == own) ?? road.Add(own);
        aside = goal = me.Aside;
        speeds = new BendSpeeds(line, own, habits.daring);
        best = BestDay / habits.daring;
        TakeItEasy(1 - MathF.Min(skill, 1));
        own.Inputs!.OverrideInputs(wishes, byFeel: true);
        Enabled = true;
    }

    /// <summary>A little slower everywhere, as in a weaker car: whoever brakes long before a corner, crawls round it or dawdles behind it seems to wait.</summary>
    void TakeItEasy(float calm)
    {
        inBends = 1 - CarefulInBends * calm;
        (braking, reaction) = (habits.braking * (1 - CarefulOnBrakes * calm), BendSpeeds.Reaction + LiftsEarlier * calm);
        (gas, mostGas) = (1 / MathF.Max(PressesFor * calm, 0.1f), Math.Clamp(1 - Spares * (calm - Eased), LeastGas, 1));
    }

    public void PhysicsStep(float seconds)
    {
        if (car is not { canControl: true }) return;
        if (navigationMode != NavigationMode.FollowWaypoints)
        {
            Pursue(seconds);
            return;
        }
        road.Look(me);
        if (GetUnstuck(seconds)) return;
        ChooseSide(seconds);
        Steer(seconds);
        Pedal(ChooseSpeed(seconds), seconds);
    }

    /// <summary>To a point ahead, and back to his side of the road when the car drifts off.</summary>
    void Steer(float seconds)
    {
        float speed = MathF.Max(me.Speed, 0), error = me.Aside - aside;
        Vector3 to = car.Transform.PointToLocal(line.Place(me.Along + LooksAhead + speed * LooksFurther, aside));
        float arc = 2 * to.X / MathF.Max(to.X * to.X + to.Z * to.Z, 1);
        drifted = Math.Clamp(drifted - error * seconds * 0.5f, -6, 6);
        float bend = arc - Math.Clamp(error, -3, 3) * ToSide + drifted * Learns;
        wheel = Smooth.Towards(wheel, car.Inputs!.WishFor(car, bend), 6 * seconds);
        if (goesRound) Swing(RightOf(WayRound), SwingsBy, seconds);
        wishes.steerInput = car.speed < -Stands * 3.6f ? -wheel : wheel;
    }

    /// <summary>In metres a second.</summary>
    void Pedal(float wished, float seconds)
    {
        float more = (wished - me.Speed) * 3.6f;
        float brake = Math.Clamp((-more - 1) * 0.35f, 0, rollsOut && line.IsClosed ? GentleFoot : 1);
        wishes.brakeInput = Smooth.Towards(wishes.brakeInput, brake, QuickFoot * seconds);
        float throttle = wishes.brakeInput > 0.02f || missesGear > 0 ? 0 : Math.Clamp(more * 0.35f + 0.2f, 0, me.Speed < Slow ? 1 : mostGas);
        // Whoever dawdled when he sets off would think himself stuck, and back away again.
        wishes.throttleInput = me.Speed < Slow ? throttle : MathF.Min(throttle, wishes.throttleInput + gas * seconds);
        wishes.handbrakeInput = 0;
        if (rollsOut && wished < Stands && MathF.Abs(me.Speed) < Stands) (wishes.throttleInput, wishes.brakeInput, wishes.handbrakeInput) = (0, 0, 1);
    }
}
