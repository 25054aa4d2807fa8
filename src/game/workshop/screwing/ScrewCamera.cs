namespace Kestrum;

/// <summary>Looks at the bolts of one part, from the side they are turned from.</summary>
[Needs<VirtualCamera>]
public sealed class ScrewCamera : Component
{
    const float Reach = 2.5f;
    const float Fit = 1.9f, Nearest = 0.32f, Farthest = 1.4f, AboveHead = 0.002f, AboveFloor = 0.05f;

    [Handed] readonly IWithPlayer world = null!;

    /// <summary>How far aside it goes when something covers the bolts, in degrees: as little as it can.</summary>
    static readonly float[] asides = [0, 30, 50, 68, 82];
    const int WaysRound = 8;
    const float AsideCosts = 0.003f;

    /// <summary>Whoever looks up from below sees the roof of the workshop instead of his car.</summary>
    const float BelowCosts = 0.8f;

    /// <summary>How far a bolt may be from the middle of the picture, to the side and up, for each metre ahead.</summary>
    static readonly Vector2 picture = new(0.7f, 0.38f);

    /// <summary>Somebody wedged between panels sees his bolts, and does not know where he is: he also wants room before and behind him.</summary>
    static readonly Vector3[] glances = [new(0.5f, 0, 0.8f), new(-0.5f, 0, 0.8f), new(0, 0.4f, 0.8f), new(0, -0.4f, 0.8f), new(0, 0, -1), new(0, 1, 0)];
    const float Free = 0.45f, RoomCounts = 1.5f;

    /// <summary>How far round things it flies, in metres, and how much room it needs there.</summary>
    static readonly float[] bows = [0.4f, 0.8f, 1.3f];
    const float Room = 0.07f;
    const int StepsOfWay = 12;

    readonly List<MainCarPart> seenThrough = [];
    readonly List<MeshView> views = [], covered = [];
    readonly CarSight sight = new();
    readonly Collider[] touched = new Collider[1];

    static readonly LayerMask covers = LayerMask.Of(Layer.Default, Layer.Ground, Layer.CarBody, Layer.CarPart, Layer.Wheel);

    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground);
    static readonly LayerMask floors = LayerMask.Of(Layer.Ground, Layer.Terrain);

    /// <summary>Below a car it is dark.</summary>
    [MainField] public SceneObject light = null!;

    public void ShowAt(CarPartWithScrews part)
    {
        (Vector3 middle, Vector3 axis, float size) = (Vector3.Zero, Vector3.Zero, 0);
        foreach (ScrewView screw in part.Screws)
        {
            middle += screw.Transform.Position / part.ScrewsCount;
            axis += screw.Transform.Up;
        }
        foreach (ScrewView screw in part.Screws) size = Math.Max(size, Vector3.Distance(screw.Transform.Position, middle));
        Vector3 outward = axis.LengthSquared() > 0.01f ? Vector3.Normalize(axis) : -Stage.Drawing.Camera!.Transform.Forward;

        sight.LookAt(world.player?.assembler?.CarView, middle, Farthest + Free);
        Vector3 from = FindPlace(part, middle, outward, Math.Clamp(size * Fit, Nearest, Farthest));
        Transform.SetPose(from, LookFrom(from, middle));
        Object.Get<VirtualCamera>()!.Bow = FindBow(Stage.Drawing.Camera!.Transform.Position, from);
        light.Active = IsBelowCar(from);
        Object.Active = true;
        foreach (ScrewView screw in part.Screws)
        {
            if (screw.isInstalled) continue;
            sight.FindCovers(from, HeadOf(screw) - from, seenThrough);
            // The body itself cannot be looked through.
            screw.Object.Get<Outline>()?.ThroughWalls = true;
        }
        foreach (MainCarPart cover in seenThrough) LookThrough(cover);
    }

    public void Hide()
    {
        Object.Active = false;
        foreach (MeshView view in covered) view.Enabled = true;
        foreach (MainCarPart part in seenThrough) part.ghost.TurnOff(toggleOriginal: false);
        covered.Clear();
        seenThrough.Clear();
    }

    Vector3 FindPlace(CarPartWithScrews part, Vector3 middle, Vector3 outward, float distance)
    {
        Vector3 best = middle + outward * distance, across = Vector3.Normalize(Vector3.Cross(outward, MathF.Abs(outward.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
        float highest = float.MinValue;
        foreach (float aside in asides)
            for (int i = 0; i < (aside == 0 ? 1 : WaysRound); i++)
            {
                Vector3 axis = Vector3.Transform(across, Quaternion.CreateFromAxisAngle(outward, i * MathF.Tau / WaysRound));
                Vector3 place = middle + Vector3.Transform(outward, Quaternion.CreateFromAxisAngle(axis, aside * MathF.PI / 180)) * distance;
                // A car that stands on its wheels has no room below for somebody who looks up.
                if (Stage.Physics.Ray(middle, place - middle, distance + AboveFloor, new HitFilter(floors, WithTriggers: false), out _)) continue;
                float value = Judge(part, place, middle) - aside * AsideCosts - MathF.Max((middle.Y - place.Y) / distance, 0) * BelowCosts;
                if (value > highest) (best, highest) = (place, value);
            }
        return best;
    }

    /// <summary>How many of the loose bolts one sees from there, and how much besides.</summary>
    float Judge(CarPartWithScrews part, Vector3 place, Vector3 middle)
    {
        (float seen, int loose, float room) = (0, 0, 0);
        Quaternion look = LookFrom(place, middle), back = Quaternion.Conjugate(look);
        foreach (ScrewView screw in part.Screws)
        {
            if (screw.isInstalled) continue;
            loose++;
            Vector3 way = HeadOf(screw) - place, inPicture = Vector3.Transform(way, back);
            if (MathF.Abs(inPicture.X) < inPicture.Z * picture.X && MathF.Abs(inPicture.Y) < inPicture.Z * picture.Y) seen += Clearness(place, way);
        }
        foreach (Vector3 glance in glances) room += Clearness(place, Vector3.Transform(glance, look) * Free);
        return seen / Math.Max(loose, 1) * 3 + room / glances.Length * RoomCounts;
    }

    float Clearness(Vector3 from, Vector3 way) =>
        Stage.Physics.Ray(from, way, way.Length(), new HitFilter(walls, WithTriggers: false, Except: world.player?.Object), out _) ? 0 : sight.Clearness(from, way);

    static Vector3 HeadOf(ScrewView screw) => screw.Transform.Position + screw.Transform.Up * AboveHead;

    /// <summary>The smallest one that leads round the car as well as any.</summary>
    Vector3 FindBow(Vector3 from, Vector3 to)
    {
        (Vector3 best, int fewest) = (Vector3.Zero, CountTouched(from, to, Vector3.Zero));
        Vector3 way = to - from, across = Vector3.Normalize(Vector3.Cross(way, MathF.Abs(way.Y) < 0.9f * way.Length() ? Vector3.UnitY : Vector3.UnitX));
        foreach (float far in bows)
            for (int i = 0; i < WaysRound && fewest > 0; i++)
            {
                Vector3 bow = Vector3.Transform(across, Quaternion.CreateFromAxisAngle(Vector3.Normalize(way), i * MathF.Tau / WaysRound)) * far;
                int count = CountTouched(from, to, bow);
                if (count < fewest) (best, fewest) = (bow, count);
            }
        return best;
    }

    int CountTouched(Vector3 from, Vector3 to, Vector3 bow)
    {
        int count = 0;
        for (int i = 1; i < StepsOfWay; i++)
        {
            float share = (float)i / StepsOfWay;
            Vector3 at = Vector3.Lerp(from, to, share) + bow * (4 * share * (1 - share));
            count += Stage.Physics.OverlapSphere(at, Room, new HitFilter(covers, WithTriggers: false, Except: world.player?.Object), touched);
        }
        return count;
    }

    /// <summary>Some bolts lie below what they hold, and nobody could see them from anywhere.</summary>
    void LookThrough(MainCarPart part)
    {
        part.ghost.ShowAsGlass();
        part.Object.GetInTree(views);
        foreach (MeshView view in views)
        {
            if (!view.Enabled || view.Object.Get<ScrewView>() != null || view.Object.GetUpwards<MainCarPart>() != part) continue;
            view.Enabled = false;
            covered.Add(view);
        }
        views.Clear();
    }

    /// <summary>With the floor below and a car above.</summary>
    bool IsBelowCar(Vector3 place) =>
        Stage.Physics.Ray(place, Vector3.UnitY, Reach, new HitFilter(covers, WithTriggers: false), out Hit above) && !floors.Has(above.Object.Layer)
        && Stage.Physics.Ray(place, -Vector3.UnitY, Reach, new HitFilter(covers, WithTriggers: false), out Hit below) && floors.Has(below.Object.Layer);

    static Quaternion LookFrom(Vector3 from, Vector3 to)
    {
        Vector3 way = Vector3.Normalize(to - from);
        return Angles.ToRotation(new Vector3(-MathF.Asin(way.Y) * 180 / MathF.PI, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI, 0));
    }
}
