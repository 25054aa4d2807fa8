namespace Kestrum;

/// <summary>
/// The cars of the town. They drive round and round whether anybody looks or not, so none ever appears or is gone; only near
/// the player they are more than a place on the road.
/// </summary>
public sealed class TrafficController : Component, IEveryFrame, IPhysicsStep
{
    const float BecomesWhole = 70, BecomesLight = 95; // metres
    const float OutOfPicture = 0.5f; // the cosine of 60 degrees
    const float FarBehind = 25, DetailsWithin = 36;
    const float BesideRoad = 4.4f, Furthest = 13, Stands = 1; // metres from the middle, m/s
    const float AlongRoad = 0.7f; // the cosine of 45 degrees
    const float Queue = 14, Unseen = 160, LongestWait = 80; // metres, seconds
    const float ComesOut = 45, RoomForCar = 5;
    const int SparesOfEach = 2;

    /// <summary>Its middle, once round.</summary>
    public RaceSplineData road = null!;

    /// <summary>From the middle of the road to that of a lane.</summary>
    public float lane = 1.85f;
    public List<TrafficCar> trafficCars = [];

    readonly RoadUser player = new() { IsAway = true }, parked = new() { IsAway = true };
    DayTimes? sky;

    /// <summary>The town's cars take longer to read than the player's own, and whoever has a car to build first meets none of them for a while.</summary>
    bool staysIndoors;

    public TrafficRoad Road { get; private set; } = null!;
    internal bool IsHidden { get; private set; }
    [NotAuthored] internal bool IsWanted { get; set; } = true;
    [NotAuthored] internal bool HasWholeCars { get; set; } = true;

    [Handed] readonly GameWorld world = null!;

    protected override void OnStarted()
    {
        world?.trafficController = this;
        Road = new TrafficRoad(new DrivingLine(road)) { Lane = lane };
        sky = Stage.Scenes.FindFirst<DayTimes>();
        List<TrafficSignal> signals = [];
        Object.GetInTree(signals);
        foreach (TrafficSignal signal in signals)
        {
            signal.TakePlace(Road.Line);
            Road.Signals.Add(signal);
        }
        Road.Users.Add(player);
        Road.Users.Add(parked);
        foreach (TrafficCar car in trafficCars)
        {
            car.model.Forget();
            car.Begin(Road, Object);
        }
        staysIndoors = Stage.Scenes.FindFirst<WorkshopStep>() != null;
        if (!staysIndoors) _ = MakeSpares();
    }

    /// <summary>One at a time, so that nobody notices.</summary>
    async Task MakeSpares()
    {
        for (int i = 0; i < SparesOfEach; i++)
            foreach (TrafficModel model in trafficCars.Select(car => car.model).Distinct())
            {
                await Stage.Scenes.TemplateAsync(model.near.Path);
                await Stage.Tasks.NextFrame(default);
                if (!this.IsAlive()) return;
                if (await Stage.Scenes.SpawnAsync(model.near, Object) is not { } car) return;
                model.GiveBack(new TrafficBody(car.Get<Quorv_CarController>()!, model.far));
            }
    }

    /// <summary>Where the player was quicker than the spares, one that only glides may be.</summary>
    bool IsInPlayersCar(TrafficCar car) => !parked.IsAway && (car.Place - Road.Line.Place(parked.Along, parked.Aside)).XZDistance2() < RoomForCar * RoomForCar;

    static bool IsNearRoad(RoadUser user) => user.Along > 0 && MathF.Abs(user.Aside) < ComesOut;

    public void EveryFrame(float seconds)
    {
        // Races have the road for themselves.
        bool hides = !IsWanted || world?.raceNow != null;
        if (hides != IsHidden) Hide(hides);
        if (hides || seconds <= 0) return;
        LookForPlayer();
        if (staysIndoors && (IsNearRoad(player) || IsNearRoad(parked)))
        {
            staysIndoors = false;
            _ = MakeSpares();
        }
        Think(seconds);
        Vector3 eye = Stage.Drawing.Camera?.Transform.Position ?? default;
        bool isDark = sky is { now: not "day" };
        float detail = Stage.Drawing.Quality.Tier > 1 ? DetailsWithin : DetailsWithin / 2;
        foreach (TrafficCar car in trafficCars)
        {
            if (car.Body is { } body)
            {
                body.Show(car.Driver, isDark);
                body.ShowDetails((car.Place - eye).XZDistance2() < detail * detail);
                if (IsDoneWith(car, body, eye) || !HasWholeCars) car.BecomeLight();
            }
            else
            {
                car.Glide(seconds);
                if (car.Driver.StuckFor > LongestWait && ((car.Place - eye).XZDistance2() > Unseen * Unseen || IsOutOfPicture(car.Place - eye))) SendHome(car, eye);
                if (HasWholeCars && (car.Place - eye).XZDistance2() < BecomesWhole * BecomesWhole && !IsInPlayersCar(car)) car.BecomeWhole();
            }
        }
    }

    /// <summary>None of the town's cars is there, or comes by within so many seconds.</summary>
    public bool IsFree(Vector3 place, float radius, float soon = 0)
    {
        if (IsHidden) return true;
        foreach (TrafficCar car in trafficCars)
            if (Meeting.Nearest(car.Place - place, Road.Line.Forward(car.Me.Along) * car.Me.Speed, soon) < radius)
                return false;
        return true;
    }

    public void PhysicsStep(float seconds)
    {
        if (IsHidden) return;
        foreach (TrafficCar car in trafficCars) car.Body?.Drive(Road, car.Driver, seconds);
    }

    /// <summary>The rules of the road, for all cars.</summary>
    internal void Think(float seconds)
    {
        foreach (TrafficCar car in trafficCars)
        {
            if (car.Body is { } body) Road.Follow(car.Me, body.Car.Transform.Position, body.Car.RB.Velocity);
            car.Driver.Think(seconds);
        }
    }

    bool IsDoneWith(TrafficCar car, TrafficBody body, Vector3 eye)
    {
        Vector3 off = car.Place - eye;
        float far2 = off.XZDistance2();
        if (far2 > BecomesLight * BecomesLight && !car.Me.IsAway) return true;
        if ((body.IsLost || car.Driver.StuckFor > LongestWait) && (IsOutOfPicture(off) || far2 > BecomesLight * BecomesLight)) SendHome(car, eye);
        return false;
    }

    /// <summary>And not right beside him either.</summary>
    bool IsOutOfPicture(Vector3 off) =>
        off.XZDistance2() > FarBehind * FarBehind && Stage.Drawing.Camera is { } camera && Vector3.Dot(off, camera.Transform.Forward) < OutOfPicture * off.Length();

    /// <summary>Somebody has towed him, and he drives again where nobody looks.</summary>
    void SendHome(TrafficCar car, Vector3 eye)
    {
        for (float on = Road.Line.Length / 2; on < Road.Line.Length; on += Queue)
        {
            float along = (car.Me.Along + on) % Road.Line.Length;
            Vector3 place = Road.Line.Place(along, Road.Lane * car.Driver.Way);
            if ((place - eye).XZDistance2() < Unseen * Unseen || !IsFree(place, Queue)) continue;
            car.PutBack(along);
            return;
        }
    }

    void LookForPlayer()
    {
        (player.IsAway, parked.IsAway) = (player.IsAway || world?.player == null, parked.IsAway || world?.mainCarView == null);
        CarView? own = world?.mainCarView;
        if (world?.player is { } person && !person.state.flags.IsInCar)
        {
            Road.Follow(player, person.Transform.Position, default);
            (player.IsOnFoot, player.HalfLength, player.HalfWidth) = (true, 0.3f, 0.3f);
        }
        else player.IsAway = true;
        Quorv_CarController? driven = Quorv_SceneManager.Instance.activePlayerVehicle;
        if ((driven.IsAlive() ? driven : own?.Quorv) is not { } car)
        {
            parked.IsAway = true;
            return;
        }
        Road.Follow(parked, car.Transform.Position, car.RB.Velocity);
        // However he has left it.
        float looksAlong = Vector3.Dot(car.Transform.Forward, Road.Line.Forward(parked.Along)), with = MathF.Abs(looksAlong), across = MathF.Sqrt(MathF.Max(1 - with * with, 0));
        (parked.HalfLength, parked.HalfWidth) = ((with * RoadUser.CarLength + across * RoadUser.CarWidth) / 2, (across * RoadUser.CarLength + with * RoadUser.CarWidth) / 2);
        float off = MathF.Abs(parked.Aside), speed = MathF.Abs(parked.Speed);
        bool stands = car.RB.Velocity.LengthSquared() < Stands * Stands, isDriven = driven == car && car.engineRunning;
        // Towards the middle of the road, from either side.
        float looks = -Vector3.Dot(car.Transform.Forward, Road.Line.Right(parked.Along)) * MathF.Sign(parked.Aside);
        parked.IsParked = driven != car;
        parked.Faces = isDriven && with > AlongRoad ? MathF.Sign(looksAlong) : 0;
        parked.WantsIn = isDriven && stands && off is > BesideRoad and < Furthest && looks > 0.5f;
        parked.WaitsItsTurn = isDriven && speed < Stands && off < BesideRoad && IsQueueing(Vector3.Dot(car.Transform.Forward, Road.Line.Forward(parked.Along)) > 0 ? 1 : -1);
    }

    /// <summary>The player has stopped at a light, or behind somebody who has.</summary>
    bool IsQueueing(int way)
    {
        foreach (TrafficSignal signal in Road.Signals)
            if (signal.Way == way && signal.IsClosed && Road.Line.Ahead(parked.Along, signal.Along) * way is > 0 and < Queue)
                return true;
        foreach (TrafficCar car in trafficCars)
            if (car.Driver.Way == way && car.Me.WaitsItsTurn && Road.Line.Ahead(parked.Along, car.Me.Along) * way is > 0 and < Queue)
                return true;
        return false;
    }

    void Hide(bool hidden)
    {
        IsHidden = hidden;
        foreach (TrafficCar car in trafficCars) car.Show(!hidden);
    }
}
