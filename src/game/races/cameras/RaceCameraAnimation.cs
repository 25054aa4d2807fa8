namespace Kestrum;

/// <summary>Flies a camera round the cars before a race and after it, and tells when it is where.</summary>
public sealed class RaceCameraAnimation : Component, ILateFrame, IChecked
{
    const string Start = "Start", Finish = "Finish";
    const float FromWalls = 0.3f, Low = 0.25f; // metres; a wall as high as a bonnet hides the car, too
    const float Worth = 0.02f; // of what is seen, to leave the usual way for
    const float FromKerb = 0.4f; // metres
    const float Neighbor = 0.5f; // of what is seen, too: somebody would fill the picture with his own car
    const float NextLane = 6, ComesBy = 20, IsPassed = 13; // metres: who is as near as that gets into the picture while it lasts
    static readonly Vector3 middle = new(0, 0.7f, 0); // of a car, in metres
    static readonly string[] known = ["Event_Prepare_1", "Event_Host_Speaks", "Event_End", "Event_Finish_1", "Event_Finish_2", "Event_Finish_End", "Event_Num3", "Event_Num2", "Event_Num1"];

    public VirtualCamera camera = null!;

    /// <summary>Where the car of whoever has arrived stands.</summary>
    public Transform? carParent;

    /// <summary>In the space of the host's place.</summary>
    public Transform? cabinLight;

    /// <summary>Until it is night enough light falls into the cars here.</summary>
    public bool isBrightAtDusk;

    /// <summary>By name: Start or Finish.</summary>
    public Dictionary<string, CameraFlight> flights = [];

    /// <summary>Whom it flies round wherever he drives, on the side where the sun shines or else where there is more room, and closer between walls; without one on the driver's, where no mirror hangs before his face.</summary>
    [NotAuthored] public SceneObject? Around { get; set; }

    /// <summary>He still drives fast: beside it stand lamps and people.</summary>
    [NotAuthored] public DrivingLine? Road { get; set; }
    [NotAuthored] public IReadOnlyList<RaceCarAiView> Others { get; set; } = [];

    /// <summary>His place on the grid, which is another one in each race.</summary>
    [NotAuthored] public Transform? Host { get; set; }

    [NotAuthored] public bool IsDark { get; set; }

    CameraFlight? flight;
    readonly List<(float Seconds, string Name)> toTell = [];
    Action<string>? tell;
    float time, side, along;
    int leg;

    // After the cars that it looks at.
    public override int FrameOrder => 5_200;

    /// <summary>Tells the events by their names.</summary>
    public void PlayStart(Action<string> tell) => Play(Start, tell);
    public void PlayFinish(Action<string> tell) => Play(Finish, tell);

    public void Hide() => Object.Active = false;

    /// <summary>Upright, wherever the place leans.</summary>
    void SyncPoint(Transform point) => Transform.SetPose(point.Position, Angles.ToRotation(new Vector3(0, Angles.Of(point.Rotation).Y, 0)));

    /// <summary>Any key leads to the moment at which this is told; null while there is nothing to skip.</summary>
    [NotAuthored] public string? SkipsTo { get; set; }

    /// <summary>Everything that is told on the way is told at once.</summary>
    public void Skip()
    {
        if (flight == null || SkipsTo is not { } goal) return;
        (time, SkipsTo) = (MathF.Max(time, flight.events[goal]), null);
        Show(flight, time);
        TellDue();
    }

    public void LateFrame(float seconds)
    {
        if (flight == null) return;
        time += seconds;
        if (SkipsTo != null && Stage.Input.WasAnythingPressed) Skip();
        Show(flight, time);
        TellDue();
    }

    protected override void OnEnabled() => Stage.Drawing.IsFilm = true;

    protected override void OnDisabled()
    {
        Stage.Drawing.IsFilm = false;
        if (Around != null) Stage.Drawing.ClearWay = null;
    }

    void Play(string name, Action<string> tell)
    {
        (this.tell, time, flight, leg) = (tell, 0, flights[name], -1);
        if (Road != null && Around != null) along = Road.Find(Around.Transform.Position);
        if (Host != null) cabinLight?.SetPose(Host.PointToWorld(cabinLight.LocalPosition), Host.Rotation);
        toTell.Clear();
        toTell.AddRange(flight.events.Select(static told => (told.Value, told.Key)).Order());
        Object.Active = true;
        Show(flight, 0);
    }

    void TellDue()
    {
        while (toTell is [var next, ..] && next.Seconds <= time)
        {
            toTell.RemoveAt(0);
            tell?.Invoke(next.Name);
        }
    }

    void Show(CameraFlight flown, float now)
    {
        if (Around != null) SyncPoint(Around.Transform);
        List<CameraKey> keys = flown.keys;
        int next = 0;
        while (next < keys.Count && keys[next].seconds <= now) next++;
        CameraKey from = keys[Math.Max(next - 1, 0)], to = next < keys.Count ? keys[next] : from;
        float share = to == from || to.cuts ? 0 : (now - from.seconds) / (to.seconds - from.seconds);
        share = share * share * (3 - 2 * share);
        int begins = Math.Max(keys.FindLastIndex(Math.Max(next - 1, 0), static key => key.cuts), 0);
        if (leg != begins)
        {
            (leg, side) = (begins, Around != null ? FreeSide(keys, begins) : 1);
            cabinLight?.Object.Active = IsDark && from.byHost;
        }
        Vector3 place = KeepToRoad(Aside(Vector3.Lerp(Here(from, from.position), Here(to, to.position), share), side)), goal = Aside(Vector3.Lerp(Here(from, from.lookAt), Here(to, to.lookAt), share), MathF.Sign(side));
        camera.Transform.SetLocalPose(place, Angles.LookAlong(goal - place));
        camera.FieldOfView = float.Lerp(from.fieldOfView, to.fieldOfView, share);
        if (Around != null) Stage.Drawing.ClearWay = (camera.Transform.Position, Transform.PointToWorld(middle));
    }

    Vector3 Here(CameraKey key, Vector3 place) => key.byHost && Host != null ? Transform.PointToLocal(Host.PointToWorld(place)) : place;

    static Vector3 Aside(Vector3 place, float side) => place with { X = place.X * side };

    Vector3 KeepToRoad(Vector3 place)
    {
        if (Road == null) return place;
        Vector3 here = Transform.PointToWorld(place);
        along = Road.Follow(here, along);
        float aside = Road.Aside(here, along), right = MathF.Max(Road.RightRoom(along) - FromKerb, 0), left = MathF.Max(Road.LeftRoom(along) - FromKerb, 0);
        return Transform.PointToLocal(here + Road.Right(along) * (Math.Clamp(aside, -left, right) - aside));
    }

    /// <summary>Below 0 on the other one; the closer to 0, the closer to the car's middle.</summary>
    float FreeSide(List<CameraKey> keys, int from)
    {
        float sunny = Stage.Scenes.FindFirst<SunLight>() is { } sun && Vector3.Dot(sun.Transform.Forward, Transform.Right) < 0 ? 1 : -1;
        float best = sunny, free = 0;
        foreach (float tried in (ReadOnlySpan<float>)[sunny, -sunny, 0.7f * sunny, -0.7f * sunny, 0.4f * sunny, -0.4f * sunny])
            if (Room(keys, from, tried) * (IsDrivenOn(MathF.Sign(tried)) ? Neighbor : 1) is var room && room > free + Worth)
                (best, free) = (tried, room);
        return best;
    }

    bool IsDrivenOn(int side)
    {
        foreach (RaceCarAiView other in Others)
            if (Transform.PointToLocal(other.position) is var place && place.X * side is > 0 and < NextLane && place.Z is > -IsPassed and < ComesBy)
                return true;
        return false;
    }

    /// <summary>The share of the car that is seen from a key to the next cut: parked cars and walls stand close to a street.</summary>
    float Room(List<CameraKey> keys, int from, float side)
    {
        float room = 0;
        int count = 0;
        for (int i = from; i < keys.Count && (i == from || !keys[i].cuts); i++, count++)
        {
            Vector3 goal = Transform.PointToWorld(Aside(keys[i].lookAt, MathF.Sign(side))), way = Transform.PointToWorld(KeepToRoad(Aside(keys[i].position, side))) - goal;
            float far = way.Length() + FromWalls;
            room += Stage.Physics.Ray(goal - Low * Vector3.UnitY, way, far, new HitFilter(LayerMask.All, WithTriggers: false, Except: Around), out Hit hit) ? hit.Distance / far : 1;
        }
        return room / count;
    }

    void IChecked.Check(Complaints complaints)
    {
        foreach (string name in flights.Values.SelectMany(static flown => flown.events.Keys).Except(known))
            complaints.Add(nameof(flights), $"nobody listens to '{name}'; use one of: {string.Join(", ", known)}");
        if (flights.Values.Any(static flown => flown.keys.Count == 0)) complaints.Add(nameof(flights), "a flight needs at least one key");
    }
}
