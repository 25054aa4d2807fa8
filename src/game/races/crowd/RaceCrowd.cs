namespace Kestrum;

/// <summary>People of the town who stand where a race ends, and clap when the player comes in.</summary>
public sealed class RaceCrowd : Component, IEveryFrame, ILateFrame
{
    const int Most = 9;
    const float FromRoad = 1.1f, Apart = 1.05f, FirstBehind = -7, LastBehind = 9; // metres
    const float Sees = 90, Highest = 1.2f;
    const float BeforeEye = 3.4f; // metres: so near the bits of paper fill the picture

    [Handed] readonly GameWorld world = null!;

    /// <summary>Who may come; nobody comes twice.</summary>
    public List<Template> people = [];

    public Particles confetti = null!;

    readonly List<Passerby> watching = [];
    RaceDataContainer? race;
    SceneObject? place;

    // After the view has moved.
    public override int FrameOrder => 5_250;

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
        watching.Clear();
    }

    public void EveryFrame(float seconds)
    {
        if (race is not { tracker: { } tracker, playerRaceCar.RaceData: { } own } || Stage.Clock.Frame % 4 != 0) return;
        if (!own.IsFinished && (tracker.TotalLapsCount - own.Way) * tracker.TrackLength > Sees) return;
        // One after the other, or they would clap in step.
        if (watching.Find(static one => one is { IsHere: true, CanCome: true }) is { } next) next.Invite([next.Place], "Clap", race.playerRaceCar.quorv.Transform);
    }

    public void LateFrame(float seconds)
    {
        // From wherever one looks at him by then.
        if (confetti.IsEmitting && Stage.Drawing.Camera is { } camera) confetti.Transform.Position = camera.Transform.Position + BeforeEye * camera.Transform.Forward;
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
