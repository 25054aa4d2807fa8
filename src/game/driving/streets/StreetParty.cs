namespace Kestrum;

/// <summary>
/// Loud music from a car that stands draws people. They come from round about, dance before it as long as it plays, and go
/// back to what they did. Of those who only came for the music nobody sees how they appear or leave.
/// </summary>
[Needs<StreetLife>]
public sealed class StreetParty : Component, IEveryFrame
{
    const float Loud = 0.75f, Stands = 0.7f; // of the bass; metres a second
    const float FromCar = 2.1f, BetweenDancers = 1.25f, FromPlayer = 1.3f, Nearest = 15, Farthest = 26; // metres
    const float LooksEvery = 0.8f, GoesOn = 5, SameSteps = 9; // seconds
    const float FromEye = 3.3f, HalfACar = 2.2f, Elbows = 0.5f; // metres
    const int Tries = 10;
    const string Guest = "party_guest";

    [Handed] readonly GameWorld world = null!;

    static readonly Vector3 head = new(0, 1.6f, 0);

    /// <summary>Who may come, and what they can do.</summary>
    public List<Template> guests = [];
    public List<string> dances = [];

    /// <summary>What they say when they are spoken to, a line each.</summary>
    public List<string> words = [];
    public Offer talk = new();
    public int most = 6;

    readonly List<Passerby> dancers = [];
    readonly List<Vector3> path = [], wayBack = [];
    SceneObject? floor;
    WalkMap map = null!;
    Vector3 middle;
    float untilLook, silence = GoesOn;
    int came;

    /// <summary>Who dances at this moment, and not those on their way.</summary>
    internal int Dancing => dancers.Count(static dancer => dancer.IsDancing);

    StreetLife Street => field ??= Object.Get<StreetLife>()!;

    public void EveryFrame(float seconds)
    {
        if ((untilLook -= seconds) > 0) return;
        untilLook = LooksEvery;
        CarView? car = LoudCar();
        silence = car == null ? silence + LooksEvery : 0;
        if (car == null)
        {
            if (silence >= GoesOn && floor != null) End();
            return;
        }
        Vector3 place = Forecourt(car);
        if (floor != null && Vector3.Distance(place, middle) > FromCar) End();
        if (floor == null) Begin(place);
        dancers.RemoveAll(static dancer => !dancer.IsInvited);
        foreach (Passerby dancer in dancers)
        {
            if (dancer.IsDancing && IsInTheWay(car, dancer.Place)) LetMakeWay(dancer, car);
            // Nobody does the same all evening, and they do not change at once.
            if (dancer.IsDancing && Random.Shared.NextSingle() < LooksEvery / SameSteps) dancer.DanceOn(dances[Random.Shared.Next(dances.Count)]);
        }
        if (dancers.Count < most) InviteOne(car);
    }

    protected override void OnDisabled()
    {
        if (floor != null) End();
    }

    /// <summary>The player's, if it stands, plays, and can be heard outside.</summary>
    CarView? LoudCar()
    {
        if (world.mainCarView is not { IsDestroyed: false, Stereo.IsMusicOn: true } car || car.Rb.Velocity.Length() > Stands || world.Data.gpd.musicSaves.CurrentTotalPowerVolume < Loud) return null;
        return !car.State.isInsideGarage || world.assemblingScene?.garageDoors is { State: true } ? car : null;
    }

    /// <summary>Nobody dances between lift and tool cart: where the car is in the workshop, they stay before its open door.</summary>
    static Vector3 Forecourt(CarView car) => car.State.isInsideGarage ? car.Transform.Position + car.Transform.Forward * 9 : car.Transform.Position;

    void Begin(Vector3 place)
    {
        middle = place;
        // Nobody meets himself.
        if (came == 0) came = Random.Shared.Next(guests.Count);
        floor = Object.AddChild("dance floor");
        floor.Transform.Position = place + Vector3.UnitY;
        map = floor.Add(new WalkMap { Size = new Vector3(2 * Farthest, 7, 2 * Farthest), CellSize = 0.5f, Radius = 0.35f, AvoidsLooseThings = true }); // nobody walks over the car's roof
    }

    void End()
    {
        foreach (Passerby dancer in dancers) dancer.Dismiss();
        dancers.Clear();
        floor?.Destroy();
        floor = null;
    }

    void InviteOne(CarView car)
    {
        if (FindSpot(car) is not { } spot) return;
        string dance = dances[Random.Shared.Next(dances.Count)];
        foreach (Passerby one in Street.People)
            if (one is { IsHere: true, CanCome: true } && Vector3.Distance(one.Place, middle) < Farthest && map.FindPath(one.Place, spot, path) == PathStatus.Complete)
            {
                one.Invite(path, dance, car.Transform);
                Join(one);
                return;
            }
        if (FindCorner(spot) is { } corner) Join(Street.Send(guests[came++ % guests.Count], corner, guest => guest.Invite(path, dance, car.Transform)));
    }

    void Join(Passerby dancer)
    {
        dancers.Add(dancer);
        dancer.MayBeSpokenTo(new Remarks(talk, Guest, words), onlyWhileDancing: true);
    }

    /// <summary>The car is what there is to see: nobody dances between it and whoever looks at it.</summary>
    static bool IsInTheWay(CarView car, Vector3 place)
    {
        if (Stage.Current.Drawing.Camera is not { } camera) return false;
        Vector3 eye = camera.Transform.Position, look = (car.Transform.Position - eye) with { Y = 0 }, way = (place - eye) with { Y = 0 };
        float far = look.Length();
        if (far < HalfACar) return false; // he sits in it
        float ahead = Vector3.Dot(way, look / far);
        if (ahead > 0 && way.Length() < FromEye) return true;
        float aside = (way - look / far * ahead).Length();
        return ahead > 0 && ahead < far && aside < HalfACar * ahead / far + Elbows;
    }

    void LetMakeWay(Passerby dancer, CarView car)
    {
        if (FindSpot(car) is { } spot && map.FindPath(dancer.Home, dancer.Place, wayBack) == PathStatus.Complete && map.FindPath(dancer.Place, spot, path) == PathStatus.Complete)
            dancer.MakeWay(wayBack, path);
    }

    /// <summary>Round the car, with room for the elbows of everybody.</summary>
    Vector3? FindSpot(CarView car)
    {
        for (int i = 0; i < Tries; i++)
        {
            float angle = Random.Shared.NextSingle() * MathF.Tau, away = FromCar + Random.Shared.NextSingle() * 1.6f;
            Vector3 way = car.Transform.Right * (MathF.Sin(angle) * (away + 0.6f)) + car.Transform.Forward * (MathF.Cos(angle) * (away + 1.6f));
            if (!map.FindNearest(middle + way, 0.6f, out Vector3 spot)) continue;
            if (world.player is { IsDestroyed: false } player && Vector3.Distance(player.Transform.Position, spot) < FromPlayer) continue;
            if (IsInTheWay(car, spot)) continue;
            if (!dancers.Exists(other => Vector3.Distance(other.Goes, spot) < BetweenDancers)) return spot;
        }
        return null;
    }

    /// <summary>From where somebody can come who has not been there so far.</summary>
    Vector3? FindCorner(Vector3 spot)
    {
        for (int i = 0; i < Tries; i++)
        {
            float angle = Random.Shared.NextSingle() * MathF.Tau, away = float.Lerp(Nearest, Farthest - 1, Random.Shared.NextSingle());
            if (map.FindNearest(middle + new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * away, 1.5f, out Vector3 corner) && !HasRoof(corner) && !IsSeen(corner) && map.FindPath(corner, spot, path) == PathStatus.Complete) return corner;
        }
        return null;
    }

    /// <summary>Strangers do not come out of the player's workshop.</summary>
    bool HasRoof(Vector3 place) => Stage.Physics.Ray(place + head, Vector3.UnitY, Farthest, new HitFilter(LayerMask.Walkable, WithTriggers: false), out _);

    /// <summary>In the picture, with nothing before it.</summary>
    internal static bool IsSeen(Vector3 place)
    {
        Stage stage = Stage.Current;
        if (stage.Drawing.Camera is not { } camera) return false;
        Vector3 eye = camera.Transform.Position, way = place + head - eye;
        float far = way.Length();
        return Vector3.Dot(way / far, camera.Transform.Forward) > 0.35f && !stage.Physics.Ray(eye, way / far, far, new HitFilter(LayerMask.Walkable, WithTriggers: false), out _);
    }
}
