namespace Kestrum;

/// <summary>
/// Where a palm lies on a part, seen from the eyes; forward is where it presses, up the thumb. Narrow and thick things are
/// held at their sides; wide ones lie on both hands, with the thumbs before them.
/// </summary>
readonly record struct HandGrip(Vector3 Place, Quaternion Turn)
{
    const float WidestBetweenHands = 0.33f, HandBreadth = 0.045f, Deep = 5, Few = 0.04f, AtEnds = 0.01f;

    // Where hands are seen and still reach.
    const float Height = -0.25f, Ahead = 0.54f, AtEdge = 0.24f, BelowTop = 0.08f, HandLength = 0.18f, CurledFingers = 0.038f;

    /// <summary>With all that it bends between two fingers.</summary>
    const float Sheet = 0.03f;
    const float UnderSheet = 0.09f, StretchedFingers = 0.03f;

    /// <summary>Below that nobody would see his hands.</summary>
    const float Thick = 0.1f;

    [ThreadStatic] static PartSurface? surface;
    static PartSurface Surface => surface ??= new PartSurface();

    static readonly float[] besides = [0, -0.05f, 0.05f, -0.1f, 0.1f, -0.15f];

    /// <summary>Null when there is nothing to take hold of.</summary>
    public static (HandGrip Left, HandGrip Right)? On(SceneObject thing, Vector3 heldPosition, Vector3 heldAngles, float scale, Bounds? within = null)
    {
        Surface.Read(thing, Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(heldAngles)) * Matrix4x4.CreateTranslation(heldPosition), within);
        var all = new Vector3(Deep);
        if (Surface.Edge(-all, all, 0, Few / 2) is not { } leftmost || Surface.Edge(-all, all, 0, 1 - Few / 2) is not { } rightmost) return null;
        Func<int, HandGrip?> take = MathF.Max(-leftmost, rightmost) <= WidestBetweenHands || IsThick() ? AtSide : BelowEdge;
        return take(-1) is { } left && take(1) is { } right ? (left, right) : null;
    }

    /// <summary>Takes hold of a sheet, wide and narrow: the first part he picks up should not hold up the picture.</summary>
    public static void Rehearse()
    {
        using var stage = new Stage();
        SceneObject sheet = stage.Scenes.Active.Add("sheet");
        MeshVertex[] corners = [.. ((Vector3[])[new(-1, 0, 0), new(-1, 0, 1), new(1, 0, 1), new(1, 0, 0)]).Select(static place => new MeshVertex(place, Vector3.UnitY))];
        sheet.Add(new MeshView { Mesh = new Mesh(corners, [0, 1, 2, 0, 2, 3], [new MeshPart(0, 0, 6)], [new MeshSlot("sheet", new Material())]) });
        foreach (float scale in (float[])[1, 0.1f]) On(sheet, Vector3.Zero, Vector3.Zero, scale);
    }

    static bool IsThick()
    {
        Vector3 least = new(-AtEdge - HandBreadth, -Deep, -Deep), most = new(AtEdge + HandBreadth, Deep, Deep);
        if (Surface.Edge(least, most, 2, Few) is not { } near) return false;
        most.Z = near + HandLength / 2;
        return Surface.Edge(least, most, 1, 1 - Few) - Surface.Edge(least, most, 1, Few) > Thick;
    }

    static HandGrip? AtSide(int side)
    {
        var all = new Vector3(Deep);
        float low = Surface.Edge(-all, all, 1, Few)!.Value, high = Surface.Edge(-all, all, 1, 1 - Few)!.Value;
        float near = Surface.Edge(-all, all, 2, Few)!.Value, far = Surface.Edge(-all, all, 2, 1 - Few)!.Value;
        float y = Math.Clamp(Height, float.Lerp(low, high, 0.3f), MathF.Max(float.Lerp(low, high, 0.75f), high - BelowTop)), z = Math.Clamp(Ahead, float.Lerp(near, far, 0.15f), float.Lerp(near, far, 0.7f));
        if (SideAt(side, y, z) is not { } x) return null;
        // Round things are held square to their curve.
        float lean = (SideAt(side, y + 0.03f, z) ?? x) - (SideAt(side, y - 0.03f, z) ?? x);
        return Make(side, new Vector3(x, y, z), palm: new Vector3(-side, Math.Clamp(lean * side / 0.06f, -1, 1), 0), fingers: Vector3.UnitZ);
    }

    static float? SideAt(int side, float y, float z) =>
        Surface.Edge(new Vector3(-Deep, y - HandBreadth, z - HandBreadth), new Vector3(Deep, y + HandBreadth, z + HandBreadth), 0, side < 0 ? AtEnds : 1 - AtEnds);

    static HandGrip? BelowEdge(int side)
    {
        foreach (float beside in besides)
        {
            float x = side * (AtEdge + beside);
            Vector3 least = new(x - HandBreadth, -Deep, -Deep), most = new(x + HandBreadth, Deep, Deep);
            if (Surface.Edge(least, most, 2, Few) is not { } near) continue;
            // Curved panels: the whole hand must fit below.
            if (Underside(least, most, near) is not { } low) continue;
            float far = Underside(least, most, near + HandLength / 2) ?? low;
            (float ahead, float below, float roll) = IsSheet(least, most, near, low) ? (UnderSheet, StretchedFingers, 0.8f) : (0, CurledFingers, 0.35f);
            return Make(side, new Vector3(x, MathF.Min(low, far) - below, near + ahead), palm: new Vector3(-side * roll, 1, 0), fingers: new Vector3(-side * 0.2f, Math.Clamp((far - low) / HandLength * 2, -0.5f, 0.5f) - 0.25f, 1));
        }
        return null;
    }

    /// <summary>One sees through panes: the fingers must lie on them from below, and the thumb on top.</summary>
    static bool IsSheet(Vector3 least, Vector3 most, float near, float low) => Surface.Edge(least with { Z = near }, most with { Z = near + HandLength / 2 }, 1, 1 - Few) - low < Sheet;

    static float? Underside(Vector3 least, Vector3 most, float near) => Surface.Edge(least with { Z = near }, most with { Z = near + HandLength / 2 }, 1, Few);

    static HandGrip Make(int side, Vector3 place, Vector3 palm, Vector3 fingers)
    {
        Vector3 forward = Vector3.Normalize(palm), right = Vector3.Normalize(fingers - forward * Vector3.Dot(fingers, forward)) * side, up = Vector3.Cross(forward, right);
        var axes = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1);
        return new HandGrip(place, Quaternion.CreateFromRotationMatrix(axes));
    }
}
