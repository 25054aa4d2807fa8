namespace Kestrum;

/// <summary>
/// Where a palm lies on a part, seen from the eyes; forward is where it presses, up the thumb. Things are held at
/// their sides; wide sheets lie on the fingers, with the thumbs on top, and round a pipe, a beam, the rim of a pane or the edge of a bumper both fists close.
/// </summary>
readonly record struct HandGrip(Vector3 Place, Quaternion Turn)
{
    const float WidestBetweenHands = 0.33f, HandBreadth = 0.045f, Deep = 5, Few = 0.04f;

    // Where hands are seen and still reach.
    const float Height = -0.25f, Ahead = 0.54f, AtEdge = 0.24f, BelowTop = 0.08f;

    const float Pipe = 0.08f, HalfPipe = 0.012f, MostLean = 0.6f;

    // Of what both fists close round: how high a plank may stand, how deep a grille may be, and how far from its edge they hold it.
    const float Plank = 0.2f, Grille = 0.24f, Rim = 0.025f, Room = 0.06f;

    // Of a sheet: how thick it may be below a thumb, how low its edge is still seen, and how far the rest of it may hang down.
    const float Sheet = 0.08f, LowestSeen = -0.325f, LowestFrame = -0.36f, Hangs = 0.12f;
    const float HandLength = 0.18f, Fingers = 0.020f, Inwards = 0.03f, Thumb = 0.05f, Roll = 0.3f;

    // One sees through a pane: its rim lies between thumb and fingers, which lead away from the glass.
    const float AroundRim = 0.025f, RollAtRim = 0.8f;

    // A thumb lies on top of so much; for more the hand comes up, into what he does not see from above.
    const float BelowThumb = 0.0185f;
    const string Glass = "glass";

    // In meters and square meters, and what each of them that is missing or too much costs, in meters from where he would like to have his hands.
    const float Arm = 0.66f, Apart = 0.04f, Palm = 0.0065f, OutOfReach = 5, ThroughHand = 20, Slippery = 40;
    static readonly Vector3 Shoulder = new(0.18f, -0.29f, 0.14f);
    static readonly float[] besides = [0, 0.04f, 0.08f, 0.12f, 0.16f, 0.2f, -0.04f, -0.08f], steps = [0, -0.04f, 0.04f, -0.08f, 0.08f, 0.12f, 0.16f];

    /// <summary>What a closed hand holds is so thick.</summary>
    internal const float HalfHandle = 0.017f;

    /// <summary>No arm goes through one, or before it.</summary>
    const float AroundWindow = 0.8f;

    /// <summary>It closes, where others lie flat.</summary>
    public bool IsFist { get; init; }

    /// <summary>The thumb lies on top.</summary>
    public bool IsBelow { get; init; }

    [ThreadStatic] static PartSurface? surface;
    static PartSurface Surface => surface ??= new PartSurface();

    /// <summary>Null when there is nothing to take hold of.</summary>
    public static (HandGrip Left, HandGrip Right)? On(SceneObject thing, Vector3 heldPosition, Vector3 heldAngles, float scale, Bounds? within = null)
    {
        Surface.Read(thing, Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(heldAngles)) * Matrix4x4.CreateTranslation(heldPosition), within);
        var all = new Vector3(Deep);
        if (Surface.Edge(-all, all, 0, Few / 2) is not { } leftmost || Surface.Edge(-all, all, 0, 1 - Few / 2) is not { } rightmost) return null;
        bool isWide = MathF.Max(-leftmost, rightmost) > WidestBetweenHands;
        bool isPane = IsPane(thing), isGrille = Surface.Edge(-all, all, 2, 1 - Few) - Surface.Edge(-all, all, 2, Few) < Grille;
        float outwards = isWide && (isPane || thing.Children.Any(IsPane)) ? AroundWindow : 0;
        if (isWide && (isPane || outwards == 0) && (InFists(Deep) ?? InFists(Room) ?? (isPane || isGrille ? InFists(0) : null)) is { } fists) return fists;
        (HandGrip? leftBelow, HandGrip? rightBelow) = isWide ? (Below(-1, outwards > 0), Below(1, outwards > 0)) : default;
        // Only a door is thin at one end and not at the other.
        if (outwards == 0 && (leftBelow == null || rightBelow == null)) (leftBelow, rightBelow) = (null, null);
        return (leftBelow ?? AtSide(-1, outwards)) is { } left && (rightBelow ?? AtSide(1, outwards)) is { } right ? (left, right) : null;
    }

    static bool IsPane(SceneObject thing) => thing.Get<MeshView>()?.Mesh?.Slots.Any(static slot => slot.Name == Glass) == true;

    /// <summary>Takes hold of a sheet, wide and narrow: the first part he picks up should not hold up the picture.</summary>
    public static void Rehearse()
    {
        using var stage = new Stage();
        SceneObject sheet = stage.Scenes.Active.Add("sheet");
        MeshVertex[] corners = [.. ((Vector3[])[new(-1, 0, 0), new(-1, 0, 1), new(1, 0, 1), new(1, 0, 0)]).Select(static place => new MeshVertex(place, Vector3.UnitY))];
        sheet.Add(new MeshView { Mesh = new Mesh(corners, [0, 1, 2, 0, 2, 3], [new MeshPart(0, 0, 6)], [new MeshSlot("steel", new Material())]) });
        foreach (float scale in (float[])[1, 0.1f]) On(sheet, Vector3.Zero, Vector3.Zero, scale);
    }

    /// <summary>Rather where hands are seen, and where nothing goes through them.</summary>
    /// <param name="outwards">How much each meter from the end costs.</param>
    static HandGrip? AtSide(int side, float outwards)
    {
        var all = new Vector3(Deep);
        float low = Surface.Edge(-all, all, 1, Few)!.Value, high = Surface.Edge(-all, all, 1, 1 - Few)!.Value;
        float near = Surface.Edge(-all, all, 2, Few)!.Value, far = Surface.Edge(-all, all, 2, 1 - Few)!.Value;
        float end = side * Surface.Edge(-all, all, 0, side < 0 ? 0 : 1)!.Value;
        float y = Math.Clamp(Height, float.Lerp(low, high, 0.3f), MathF.Max(float.Lerp(low, high, 0.75f), high - BelowTop)), z = Math.Clamp(Ahead, float.Lerp(near, far, 0.15f), float.Lerp(near, far, 0.7f));
        (Vector3? best, float least) = (null, float.MaxValue);
        foreach (float up in steps)
            foreach (float ahead in steps)
            {
                if (y + up < low || y + up > high || z + ahead < near || z + ahead > far || SideAt(side, y + up, z + ahead) is not { } found) continue;
                var place = new Vector3(found.Place, y + up, z + ahead);
                float tooFar = TooFar(side, place) + MathF.Max(Apart - side * place.X, 0);
                float costs = MathF.Abs(up) + MathF.Abs(ahead) + (end - side * place.X) * outwards + found.Beyond * ThroughHand + MathF.Max(Palm - found.Touched, 0) * Slippery + tooFar * OutOfReach;
                if (costs < least) (best, least) = (place, costs);
            }
        if (best is not { } at) return null;
        // Round things are held square to their curve.
        float lean = (SideAt(side, at.Y + 0.03f, at.Z)?.Place ?? at.X) - (SideAt(side, at.Y - 0.03f, at.Z)?.Place ?? at.X);
        return Make(side, at, palm: new Vector3(-side, Math.Clamp(lean * side / 0.06f, -MostLean, MostLean), 0), fingers: Vector3.UnitZ);
    }

    static float TooFar(int side, Vector3 place) => MathF.Max(Vector3.Distance(place, Shoulder with { X = side * Shoulder.X }) - Arm, 0);

    static (float Place, float Touched, float Beyond)? SideAt(int side, float y, float z) =>
        Surface.Side(new Vector3(-Deep, y - HandBreadth, z - HandBreadth), new Vector3(Deep, y + HandBreadth, z + HandBreadth), side);

    /// <param name="room">So much behind that bar is free, for his fingers. They go through a grille, and over the rim of a pane.</param>
    static (HandGrip Left, HandGrip Right)? InFists(float room) => Round(-1, room) is { } left && Round(1, room) is { } right ? (left, right) : null;

    /// <summary>Where it is thin: with the thumbs towards each other, as on a handlebar.</summary>
    static HandGrip? Round(int side, float room)
    {
        foreach (float beside in besides)
            if (MiddleOfBar(side * (AtEdge + beside), room) is { } middle && TooFar(side, middle) == 0)
                return Make(side, middle + HalfPipe * Vector3.UnitY, palm: new Vector3(0, -1, 0.2f), fingers: Vector3.UnitZ) with { IsFist = true };
        return null;
    }

    /// <summary>By the edge before him, as one carries a tray: the fingers below it, the thumb on top.</summary>
    /// <param name="hasWindow">Its frame is the only hold there, however low he sees it.</param>
    static HandGrip? Below(int side, bool hasWindow)
    {
        foreach (float beside in besides)
        {
            float x = side * (AtEdge + beside);
            Vector3 least = new(x - HandBreadth, -Deep, -Deep), most = new(x + HandBreadth, Deep, Deep);
            if (Surface.Edge(least, most, 2, Few) is not { } near) continue;
            // Curved things: the whole hand must fit below.
            if (Underside(least, most, near) is not { } low) continue;
            float thick = Surface.Edge(least with { Z = near }, most with { Z = near + Thumb }, 1, 1 - Few)!.Value - low;
            if (low < (hasWindow ? LowestFrame : LowestSeen) || thick > Sheet) continue;
            // What hangs lower behind it would lie on his arms.
            if (Surface.Edge(least, most, 1, Few) < low - Hangs) continue;
            float far = Underside(least, most, near + HandLength / 2) ?? low;
            (float up, float roll, float sinks) = hasWindow ? (AroundRim, RollAtRim, 0.5f) : (MathF.Max(thick - BelowThumb, 0), Roll, 0.28f);
            return Make(side, new Vector3(x, MathF.Min(low, far) - Fingers + up, near + Inwards), palm: new Vector3(-side * roll, 1, 0), fingers: new Vector3(-side * 0.2f, Math.Clamp((far - low) / HandLength * 2, -0.5f, 0.5f) - sinks, 1)) with { IsBelow = true };
        }
        return null;
    }

    static float? Underside(Vector3 least, Vector3 most, float near) => Surface.Edge(least with { Z = near }, most with { Z = near + HandLength / 2 }, 1, Few);

    /// <summary>Of what is thicker than a handle its upper edge.</summary>
    static Vector3? MiddleOfBar(float x, float room)
    {
        Vector3 least = new(x - HandBreadth / 2, -Deep, -Deep), most = new(x + HandBreadth / 2, Deep, Deep);
        if (Surface.Edge(least, most, 2, Few) is not { } near) return null;
        Vector3 until = most with { Z = near + Pipe };
        if (Surface.Edge(least, until, 1, 1 - Few) is not { } high) return null;
        float thick = high - Surface.Edge(least, until, 1, Few)!.Value, deep = Surface.Edge(least, until, 2, 1 - Few)!.Value - near;
        var behind = new Vector3(least.X, room < Deep ? high - Pipe : -Deep, near + Pipe);
        if (thick > Plank || Surface.Edge(behind, most with { Z = behind.Z + room }, 1, 0) != null) return null;
        return new Vector3(x, high - MathF.Min(thick / 2, Rim), near + MathF.Min(deep / 2, Rim));
    }

    /// <summary>Where the hand's own joint comes to lie.</summary>
    /// <param name="inHand">The middle of what that holds when it is closed.</param>
    public (Vector3 Place, Quaternion Turn) WristFor(Transform inHand)
    {
        Quaternion turn = Turn * Quaternion.Conjugate(inHand.LocalRotation);
        return (Place + Vector3.Transform(Vector3.UnitZ * HalfHandle, Turn) - Vector3.Transform(inHand.LocalPosition, turn), turn);
    }

    internal static HandGrip Make(int side, Vector3 place, Vector3 palm, Vector3 fingers)
    {
        Vector3 forward = Vector3.Normalize(palm), right = Vector3.Normalize(fingers - forward * Vector3.Dot(fingers, forward)) * side, up = Vector3.Cross(forward, right);
        var axes = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1);
        return new HandGrip(place, Quaternion.CreateFromRotationMatrix(axes));
    }
}
