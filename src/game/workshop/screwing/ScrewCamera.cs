namespace Kestrum;

/// <summary>Looks at the bolts of one part, from the side they are turned from.</summary>
[Needs<VirtualCamera>]
public sealed class ScrewCamera : Component
{
    const float Fit = 1.9f, Nearest = 0.42f, Farthest = 1.5f, AboveHead = 0.002f, AboveFloor = 0.05f, BeforeBody = 0.04f;

    [Handed] readonly IWithPlayer world = null!;

    /// <summary>How much of the part is to be seen besides its bolts, and how far towards its middle one looks.</summary>
    const float ShareOfPart = 1.1f, MostForPart = 0.95f, TowardsPart = 0.3f;

    /// <summary>From where people look: all round, and rather a little down than up or straight down.</summary>
    const int WaysRound = 8, Glimpses = 6;
    static readonly float[] heights = [25, 45, 5, 70, -25, -60];
    const float AsPeopleLook = 0.45f, UpAtMost = -0.6f, Standing = 1.6f, BentDown = 1.2f, Upright = 0.5f, SteepCosts = 1.8f, BelowCosts = 1.6f, BehindHeadCosts = 0.5f, InCarCosts = 1.2f;

    /// <summary>A lamp or a flap is known by the side that it shows on the road: from where that begins, as a share of half the car, and what any other side costs.</summary>
    const float AtEdgeOfCar = 0.75f, OtherSideCosts = 0.45f;

    /// <summary>How far a bolt may be from the middle of the picture, to the side and up, for each metre ahead.</summary>
    static readonly Vector2 picture = new(0.7f, 0.38f);

    /// <summary>Somebody wedged between panels sees his bolts, and does not know where he is: he also wants room before and behind him.</summary>
    static readonly Vector3[] glances = [new(0.5f, 0, 0.8f), new(-0.5f, 0, 0.8f), new(0, 0, -1), new(0, 1, 0)];
    const float Free = 0.45f, BoltsCount = 3, PartCounts = 2, RoomCounts = 1.5f;

    /// <summary>A spring right before the eyes would be a blade across the picture, and what is there turns to glass: he rather stands where little is.</summary>
    static readonly Vector3[] beforeEyes = [.. from aside in Enumerable.Range(-3, 7) from up in Enumerable.Range(-2, 5) select new Vector3(aside * 0.23f, up * 0.19f, 1) * 0.25f];

    const float GlassCosts = 3;

    /// <summary>In metres: no bolt fits before a panel that is so near.</summary>
    const float BeforeEyes = 0.2f;

    /// <summary>A part behind others is hardly there: only what covers its bolts turns to glass.</summary>
    const float BehindOthers = 0.4f;

    /// <summary>An object, since .NET would translate its sorting anew for anything else, in the frame that it is needed in.</summary>
    sealed class Way
    {
        public Vector3 Direction;
        public float Worth;
    }

    readonly Way[] ways = [.. from _ in Enumerable.Range(0, heights.Length * WaysRound) select new Way()];
    readonly List<Vector3> glimpses = new(Glimpses);

    /// <summary>Of the part: how large it looks from ahead, from above and from its side.</summary>
    Vector3 faces;
    Transform shape = null!;
    static readonly Comparison<Way> bestFirst = static (a, b) => b.Worth.CompareTo(a.Worth);

    /// <summary>How far round things it flies, in metres, and how much room it needs there.</summary>
    static readonly float[] bows = [0.4f, 0.8f, 1.3f];
    internal const float FlightSeconds = 0.5f;
    const float Room = 0.07f;
    const int StepsOfWay = 12, BowsRound = 8;

    /// <summary>In seconds: a bolt that is tight stops the wrench, and whoever leans on that feels it.</summary>
    const float JoltSeconds = 0.22f;

    Quaternion still;
    float jolted;

    readonly List<MainCarPart> seenThrough = [];
    DoorCarPart? opened;
    readonly PartsAsGlass glass = new();
    readonly CarSight sight = new();
    readonly Collider[] touched = new Collider[1];

    static readonly LayerMask covers = LayerMask.Of(Layer.Default, Layer.Ground, Layer.CarBody, Layer.CarPart, Layer.Wheel);

    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground);
    static readonly LayerMask floors = LayerMask.Of(Layer.Ground, Layer.Terrain);

    /// <summary>In the room's own light dark metal is only a shape, and below a car nothing is seen at all.</summary>
    [MainField] public Lamp light = null!;

    /// <summary>Where it falls on the part: no less on a large one, and a white rim is not washed out.</summary>
    const float LightOnPart = 3;

    /// <param name="seconds">On the way there, and back.</param>
    public void ShowAt(CarPartWithScrews part, float seconds = FlightSeconds)
    {
        // The hinges of a lid or a flap lie behind it.
        opened = part is DoorCarPart { doorType: not EDoorType.Door, door.isOpen: false } shut ? shut : null;
        opened?.ArriveHome();
        opened?.SetOpenAngle(true);
        (Vector3 middle, Vector3 axis, float size) = (Vector3.Zero, Vector3.Zero, 0);
        foreach (ScrewView screw in part.Screws)
        {
            middle += screw.Transform.Position / part.ScrewsCount;
            axis += screw.Transform.Up;
        }
        foreach (ScrewView screw in part.Screws) size = Math.Max(size, Vector3.Distance(screw.Transform.Position, middle));
        Vector3 outward = axis.LengthSquared() > 0.01f ? Vector3.Normalize(axis) : -Stage.Drawing.Camera!.Transform.Forward;

        float distance = size * Fit;
        if (part.Object.GetInTree<MeshView>() is { Mesh: { } mesh } view)
        {
            Glimpse(view, mesh);
            distance = Math.Max(distance, Math.Min(mesh.Bounds.Size.Length() / 2 * ShareOfPart, MostForPart));
            middle += (view.Transform.PointToWorld(mesh.Bounds.Center) - middle) * Math.Min(TowardsPart, distance * TowardsPart / Math.Max(Vector3.Distance(view.Transform.PointToWorld(mesh.Bounds.Center), middle), 0.01f));
        }
        sight.LookAt(world.player?.assembler, middle, Farthest + Free);
        Vector3 from = FindPlace(part, middle, outward, Math.Clamp(distance, Nearest, Farthest));
        Stage.Tweens.Kill(this);
        Transform.SetPose(from, still = LookFrom(from, middle));
        (VirtualCamera eyes, Vector3 start) = (Object.Get<VirtualCamera>()!, Stage.Drawing.Camera!.Transform.Position);
        eyes.Bow = FindBow(start, from);
        eyes.BlendSeconds = IsFree(start, from, eyes.Bow) ? seconds : 0;
        light.Brightness = Vector3.DistanceSquared(light.Transform.Position, middle) * LightOnPart;
        ShowShade(false);
        Object.Active = true;
        foreach (ScrewView screw in part.Screws)
        {
            if (screw.isInstalled) continue;
            Vector3 way = HeadOf(screw) - from;
            sight.FindCovers(from, way, seenThrough);
            // Neither the body can be looked through nor what he works on.
            screw.Object.Get<Outline>()?.ThroughWalls = true;
            if (sight.ShareBeforeBody(from, way, part) is < 1 and var free) screw.ComeBefore(from, MathF.Max(free - BeforeBody / way.Length(), free / 2));
        }
        foreach (Vector3 spot in beforeEyes) sight.FindCovers(from, Vector3.Transform(spot, Transform.Rotation), seenThrough);
        seenThrough.Remove(part);
        // Some bolts lie below what they hold, and nobody could see them from anywhere. A mirror's door is worked at, too.
        foreach (MainCarPart cover in seenThrough) glass.Add(cover, isWorkedAt: part.Object.IsWithin(cover.Object));
        seenThrough.Clear();
        opened?.door!.SwingHere();
    }

    public void Hide()
    {
        Object.Active = false;
        ShowShade(true);
        opened?.ForceClose();
        opened = null;
        glass.Clear();
    }

    public void Jolt(float degrees)
    {
        Stage.Tweens.Kill(this);
        jolted = 1;
        Stage.Tweens.Change(this, () => jolted, left =>
        {
            jolted = left;
            float tilt = degrees * left * MathF.Cos((1 - left) * MathF.Tau);
            Transform.Rotation = still * Angles.ToRotation(new Vector3(tilt / 2, 0, tilt));
        }, 0, JoltSeconds);
    }

    /// <summary>The darkness below a car would swallow whatever is fitted near the floor.</summary>
    void ShowShade(bool on) => world.player?.car?.Quorv.Object.GetInTree<CarShade>(includeInactive: true)?.Object.Active = on;

    /// <summary>A few places all over it.</summary>
    void Glimpse(MeshView view, Mesh mesh)
    {
        Vector3 size = mesh.Bounds.Size;
        (shape, faces) = (view.Transform, Vector3.Normalize(new Vector3(size.Y * size.Z, size.X * size.Z, size.X * size.Y)));
        glimpses.Clear();
        for (int i = 0; i < Glimpses && mesh.Vertices.Length > 0; i++) glimpses.Add(view.Transform.PointToWorld(mesh.Vertices[(2 * i + 1) * mesh.Vertices.Length / (2 * Glimpses)].Position));
    }

    Vector3 FindPlace(CarPartWithScrews part, Vector3 middle, Vector3 outward, float distance)
    {
        int count = 0;
        CarView? car = world.player?.car;
        Vector3 shownSide = SideShownBy(car, middle);
        // At a raised car one looks straight at its sides, and up below it, unless a bolt can only be reached from above.
        float eyes = (world.player?.Transform.Position.Y ?? 0) + (shownSide == Vector3.Zero ? BentDown : Standing);
        float usual = car is { IsLifted: true } && outward.Y < Upright ? Math.Clamp((eyes - middle.Y) / distance, UpAtMost, AsPeopleLook) : AsPeopleLook;
        foreach (float height in heights)
            for (int i = 0; i < WaysRound; i++)
            {
                (float up, float flat) = MathF.SinCos(height * MathF.PI / 180);
                (float x, float z) = MathF.SinCos(i * MathF.Tau / WaysRound);
                Vector3 way = Vector3.Transform(new Vector3(x * flat, up, z * flat), car?.Transform.Rotation ?? Quaternion.Identity);
                Way one = ways[count++];
                (one.Direction, one.Worth) = (way, -MathF.Abs(way.Y - usual) * SteepCosts - Math.Max(Math.Min(usual, 0) - way.Y, 0) * BelowCosts - (1 - Vector3.Dot(way, outward)) * BehindHeadCosts - (1 - Vector3.Dot(way, shownSide)) * OtherSideCosts - (IsIn(car, middle + way * distance) ? InCarCosts : 0));
            }
        Array.Sort(ways, bestFirst);
        (Vector3 best, float highest) = (middle + outward * distance, float.MinValue);
        foreach (Way next in ways)
        {
            (Vector3 way, float worth) = (next.Direction, next.Worth);
            // None of the others can be better.
            if (worth + BoltsCount + PartCounts + RoomCounts <= highest) break;
            Vector3 place = middle + way * distance;
            // A car that stands on its wheels has no room below for somebody who looks up.
            if (Stage.Physics.Ray(middle, way, distance + AboveFloor, new HitFilter(floors, WithTriggers: false), out _)) continue;
            // From inside a post of the lift one would look through it.
            if (Stage.Physics.OverlapSphere(place, Room, new HitFilter(walls, WithTriggers: false, Except: world.player?.Object), touched) > 0) continue;
            float value = worth + Judge(part, place, middle, highest - worth);
            if (value > highest) (best, highest) = (place, value);
        }
        return best;
    }

    static Vector3 SideShownBy(CarView? car, Vector3 place)
    {
        if (car?.protectCollider is not { } room) return Vector3.Zero;
        Vector3 inside = (room.Transform.PointToLocal(place) - room.Center) * 2 / room.Size;
        (float aside, float ahead) = (MathF.Abs(inside.X), MathF.Abs(inside.Z));
        if (MathF.Max(aside, ahead) < AtEdgeOfCar) return Vector3.Zero;
        return room.Transform.DirectionToWorld(aside > ahead ? new Vector3(MathF.Sign(inside.X), 0, 0) : new Vector3(0, 0, MathF.Sign(inside.Z)));
    }

    /// <summary>Also right over its engine.</summary>
    static bool IsIn(CarView? car, Vector3 place)
    {
        if (car?.protectCollider is not { } room) return false;
        Vector3 inside = Vector3.Abs(room.Transform.PointToLocal(place) - room.Center) * 2;
        return inside.X < room.Size.X && inside.Y < room.Size.Y && inside.Z < room.Size.Z;
    }

    /// <summary>How many of the loose bolts one sees from there, how much of their part, and how much besides. It gives up where that cannot be enough.</summary>
    float Judge(CarPartWithScrews part, Vector3 place, Vector3 middle, float enough)
    {
        (float bolts, int loose, float seen, float room) = (0, 0, 0, 0);
        Quaternion look = LookFrom(place, middle), back = Quaternion.Conjugate(look);
        foreach (ScrewView screw in part.Screws)
        {
            if (screw.isInstalled) continue;
            loose++;
            Vector3 way = HeadOf(screw) - place;
            if (!IsInPicture(way, back)) continue;
            float clear = Clearness(place, way);
            if (clear < 1 && sight.ShareBeforeBody(place, way) * way.Length() < BeforeEyes) clear = 0;
            bolts += clear;
        }
        float value = bolts / Math.Max(loose, 1) * BoltsCount;
        if (value + PartCounts + RoomCounts <= enough) return float.MinValue;
        foreach (Vector3 spot in glimpses)
            if (IsInPicture(spot - place, back)) seen += Clearness(place, spot - place, part) is < 1 and var dim ? dim * BehindOthers : 1;
        // From its edge nobody knows what it is.
        float broad = glimpses.Count > 0 ? Vector3.Dot(Vector3.Abs(Vector3.Normalize(shape.DirectionToLocal(middle - place))), faces) : 1;
        value += seen / Math.Max(glimpses.Count, 1) * broad * PartCounts;
        if (value + RoomCounts <= enough) return float.MinValue;
        foreach (Vector3 spot in beforeEyes)
            if (sight.Clearness(place, Vector3.Transform(spot, look), part) < 1)
                value -= GlassCosts / beforeEyes.Length;
        foreach (Vector3 glance in glances) room += Clearness(place, Vector3.Transform(glance, look) * Free);
        return value + room / glances.Length * RoomCounts;
    }

    static bool IsInPicture(Vector3 way, Quaternion back)
    {
        Vector3 seen = Vector3.Transform(way, back);
        return MathF.Abs(seen.X) < seen.Z * picture.X && MathF.Abs(seen.Y) < seen.Z * picture.Y;
    }

    float Clearness(Vector3 from, Vector3 way, MainCarPart? except = null) =>
        Stage.Physics.Ray(from, way, way.Length(), new HitFilter(walls, WithTriggers: false, Except: world.player?.Object), out _) ? 0 : sight.Clearness(from, way, except);

    static Vector3 HeadOf(ScrewView screw) => screw.Transform.Position + screw.Transform.Up * AboveHead;

    /// <summary>The smallest one that leads round the car as well as any.</summary>
    Vector3 FindBow(Vector3 from, Vector3 to)
    {
        (Vector3 best, int fewest) = (Vector3.Zero, CountTouched(from, to, Vector3.Zero));
        Vector3 way = to - from, across = Vector3.Normalize(Vector3.Cross(way, MathF.Abs(way.Y) < 0.9f * way.Length() ? Vector3.UnitY : Vector3.UnitX));
        foreach (float far in bows)
            for (int i = 0; i < BowsRound && fewest > 0; i++)
            {
                Vector3 bow = Vector3.Transform(across, Quaternion.CreateFromAxisAngle(Vector3.Normalize(way), i * MathF.Tau / BowsRound)) * far;
                int count = CountTouched(from, to, bow);
                if (count < fewest) (best, fewest) = (bow, count);
            }
        return best;
    }

    int CountTouched(Vector3 from, Vector3 to, Vector3 bow)
    {
        int count = 0;
        for (int i = 1; i < StepsOfWay; i++)
            count += Stage.Physics.OverlapSphere(OnWay(from, to, bow, i), Room, new HitFilter(covers, WithTriggers: false, Except: world.player?.Object), touched);
        return count;
    }

    /// <summary>Whoever flew through a shut door would see shreds of it.</summary>
    bool IsFree(Vector3 from, Vector3 to, Vector3 bow)
    {
        for (int i = 0; i < StepsOfWay; i++)
            if (OnWay(from, to, bow, i) is var at && sight.Clearness(at, OnWay(from, to, bow, i + 1) - at) < 1)
                return false;
        return true;
    }

    static Vector3 OnWay(Vector3 from, Vector3 to, Vector3 bow, int step)
    {
        float share = (float)step / StepsOfWay;
        return Vector3.Lerp(from, to, share) + bow * (4 * share * (1 - share));
    }

    static Quaternion LookFrom(Vector3 from, Vector3 to)
    {
        Vector3 way = Vector3.Normalize(to - from);
        return Angles.ToRotation(new Vector3(-MathF.Asin(way.Y) * 180 / MathF.PI, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI, 0));
    }
}
