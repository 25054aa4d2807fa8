namespace Kestrum;

/// <summary>People of the town who stand where a race ends, and clap when the player comes in.</summary>
public sealed class RaceCrowd : Component, IEveryFrame, ILateFrame
{
    const int Most = 9;
    const float FromRoad = 1.1f, Apart = 1.05f, FirstBehind = -7, LastBehind = 9; // metres
    const float Sees = 90, Highest = 1.2f;
    const float UntilPassed = 2, Nearest = 14, Closer = 6, FromKerb = 0.4f, EyeHeight = 1.1f, Shown = 3; // seconds, metres

    /// <summary>In degrees: through a longer lens the hills far behind him would stand over the car, without a sky.</summary>
    const float Narrowest = 17;

    const float Elbows = 9; // metres: a car that is nearer to the eye fills the picture
    const float Below = 0.1f; // of the way to the car
    const float BeforeEye = 6; // metres: so near the bits of paper fill the picture

    [Handed] readonly GameWorld world = null!;

    /// <summary>Who may come; nobody comes twice.</summary>
    public List<Template> people = [];

    public VirtualCamera view = null!;
    public Particles confetti = null!;

    readonly List<Passerby> watching = [];
    RaceDataContainer? race;
    SceneObject? place;

    // After the car that it looks at.
    public override int FrameOrder => 5_200;

    (Quorv_CarController Car, Vector3 Head) Player => (race!.playerRaceCar.quorv, race.playerRaceCar.position + 0.7f * Vector3.UnitY);

    /// <summary>They are there before the race begins, so that nothing stops for them later.</summary>
    public async Task Gather(RaceDataContainer held, CancellationToken token)
    {
        Leave();
        DrivingLine line = held.line!;
        place = Object.AddChild("at the line");
        // Nobody claps for himself, not even in another coat.
        string driver = Path.GetFileName(world.seatedPlayer.Path);
        List<Template> free = people.FindAll(person => !Path.GetFileName(person.Path).StartsWith(driver, StringComparison.Ordinal));
        int came = held.raceMeta.Path.Length;
        Vector3[] spots = [.. FindSpots(line).Take(free.Count)];
        Template[] coming = await Stage.Scenes.TemplatesAsync([.. spots.Select(_ => free[came++ % free.Count].Path)]);
        if (token.IsCancellationRequested) return;
        foreach ((Vector3 spot, Template person) in spots.Zip(coming))
        {
            SceneObject here = place.AddChild("watching");
            here.Transform.SetPose(spot, Inwards(line, spot).LookRotation());
            watching.Add(here.Add(new Passerby { person = person }));
        }
        place.Add(new StreetLife());
        race = held;
    }

    public void Leave()
    {
        place?.Destroy();
        (place, race) = (null, null);
        view.Object.Active = false;
        watching.Clear();
    }

    public void EveryFrame(float seconds)
    {
        if (race is not { tracker: { } tracker, playerRaceCar.RaceData: { } own } || Stage.Clock.Frame % 4 != 0) return;
        if (!own.IsFinished && (tracker.TotalLapsCount - own.Way) * tracker.TrackLength > Sees) return;
        // One after the other, or they would clap in step.
        if (watching.Find(static one => one is { IsHere: true, CanCome: true }) is { } next) next.Invite([next.Place], "Clap", race.playerRaceCar.quorv.Transform);
    }

    /// <summary>Waits behind the line for the player's car, which comes towards it past all who clap.</summary>
    public void Film(bool withConfetti)
    {
        DrivingLine line = race!.line!;
        // From the other kerb they stand behind the car.
        float end = line.Length - 0.01f, side = watching is [var one, ..] ? -MathF.Sign(line.Aside(one.Transform.Position, end)) : 1, far = MathF.Max(Player.Car.speed / 3.6f * UntilPassed, Nearest);
        // Who has arrived before him may stand there: then from the kerb of the crowd, or wherever there is most room.
        (Vector3 eye, float most) = (Eye(far, side), -1);
        foreach (float other in (ReadOnlySpan<float>)[side, -side])
            for (float away = far; most < Elbows && away > Nearest - Closer; away -= Closer)
                if (Eye(MathF.Max(away, Nearest), other) is var place && RoomAt(place) is var room && room > most)
                    (eye, most) = (place, room);
        view.Transform.Position = eye;
        view.Object.Active = true;
        LateFrame(0);
        if (withConfetti) confetti.Play();

        Vector3 Eye(float away, float side)
        {
            float along = line.Length + away, room = side > 0 ? line.RightRoom(along) : line.LeftRoom(along);
            return line.Place(along, side * (room - FromKerb)) + EyeHeight * Vector3.UnitY;
        }
    }

    /// <summary>In meters, from where one looks at him to the next of the others or whatever else stands there; none where one does not see him.</summary>
    float RoomAt(Vector3 eye)
    {
        var things = new HitFilter(LayerMask.All, WithTriggers: false, Except: Player.Car.Object);
        if (Stage.Physics.Ray(Player.Head, eye - Player.Head, Vector3.Distance(eye, Player.Head), things, out _)) return 0;
        float room = float.MaxValue;
        Vector3 way = Vector3.Normalize(Player.Head - eye), right = Vector3.Cross(Vector3.UnitY, way);
        foreach (float aside in (ReadOnlySpan<float>)[-0.24f, -0.12f, 0.12f, 0.24f]) // hedges and tubs beside the road
            if (Stage.Physics.Ray(eye, way + aside * right - Below * Vector3.UnitY, Elbows, things, out Hit hit))
                room = MathF.Min(room, hit.Distance);
        foreach (IRaceCar racer in race!.participants)
            if (racer != race.playerRaceCar)
                room = MathF.Min(room, (racer.position - eye).XZDistance());
        return room;
    }

    /// <summary>The car is about to fill the picture.</summary>
    public bool HasPassed => Vector3.Distance(view.Transform.Position, Player.Head) < Nearest / 2 || Vector3.Dot(Player.Head - view.Transform.Position, race!.line!.Forward(race.line.Length - 1)) > 0;

    public void LateFrame(float seconds)
    {
        // From wherever one looks at him by then.
        if (confetti.IsEmitting && Stage.Drawing.Camera is { } camera) confetti.Transform.Position = camera.Transform.Position + BeforeEye * camera.Transform.Forward;
        if (!view.Object.Active) return;
        // Whoever comes in last would not be seen for the dust of all others.
        foreach (IRaceCar racer in race!.participants)
            if (racer != race.playerRaceCar)
                racer.quorv.Particles?.ClearAir();
        Vector3 way = Player.Head - view.Transform.Position;
        view.Transform.Rotation = Angles.LookAlong(way);
        view.FieldOfView = Math.Clamp(2 * MathF.Atan(Shown / way.Length()) * 180 / MathF.PI, Narrowest, 50);
        Stage.Drawing.ClearWay = (view.Transform.Position, Player.Head);
    }

    static Vector3 Inwards(DrivingLine line, Vector3 place) => line.Right(line.Length - 1) * -MathF.Sign(line.Aside(place, line.Length - 1));

    /// <summary>On the side where most can stand.</summary>
    List<Vector3> FindSpots(DrivingLine line)
    {
        List<Vector3> best = [];
        foreach (int side in (int[])[-1, 1])
        {
            List<Vector3> here = [];
            for (float along = FirstBehind; along < LastBehind && here.Count < Most; along += Apart / 2)
                for (float aside = FromRoad; aside < FromRoad + 2.4f; aside += 0.8f)
                    if (Stand(line, side, along, aside) is { } spot && !here.Exists(other => (other - spot).XZDistance2() < Apart * Apart))
                        here.Add(spot);
            if (here.Count > best.Count) best = here;
        }
        return best;
    }

    /// <summary>Beside the road, on firm ground, with nothing in the way of his elbows.</summary>
    Vector3? Stand(DrivingLine line, int side, float behind, float aside)
    {
        float along = line.Length - 0.01f, room = side > 0 ? line.RightRoom(along) : line.LeftRoom(along);
        Vector3 spot = line.Place(along, side * (room + aside)) + line.Forward(along) * behind;
        var solid = new HitFilter(LayerMask.Walkable, WithTriggers: false);
        if (!Stage.Physics.Ray(spot + 2.4f * Vector3.UnitY, -Vector3.UnitY, 2.4f + Highest, solid, out Hit floor) || MathF.Abs(floor.Point.Y - spot.Y) > Highest) return null;
        Span<Collider> found = new Collider[1];
        return Stage.Physics.OverlapSphere(floor.Point + Vector3.UnitY, 0.35f, solid, found) == 0 ? floor.Point : null;
    }
}
