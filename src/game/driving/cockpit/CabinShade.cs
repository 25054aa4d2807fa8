namespace Kestrum;

/// <summary>
/// At the lowest quality each pixel of a shadow on his dashboard would be a tooth, and finer ones cost too much. So no sun
/// gets through the panes of the car he sits in: something unseen fills the cabin. What the panes let in all the same, his
/// dashboard, seats and doors have in their colors.
/// </summary>
sealed class CabinShade
{
    // In metres: below the panes, to their sides, and beyond them, for the pillars.
    const float Below = 0.3f, Aside = 0.08f, Beyond = 0.03f;

    /// <summary>What is found in cabins only, and how much brighter it is than in the shade: most of all what lies below the windshield.</summary>
    static readonly (string Slot, float Brighter)[] lit = [(Dashboard, 1.95f), ("vinyl", 1.6f), ("fabric", 1.4f), ("satin", 1.4f), ("trim", 1.4f), ("lining", 1.18f)];

    /// <summary>As the car sees it, towards the sky behind the windshield; and what arrives where a dashboard looks away from that.</summary>
    static readonly Vector3 fromWindshield = Vector3.Normalize(new Vector3(0, 1, 0.35f));
    const float Away = 0.45f;
    const string Dashboard = "dash";

    readonly List<(MaterialChange Look, Color? Before)> changed = [];
    readonly List<(MeshView View, Mesh Before, Mesh Now)> shaped = [];
    readonly List<MeshView> views = [];

    SceneObject? shade;
    CarView? shaded;

    /// <summary>No car when nobody looks out of one, or where the sun may come in.</summary>
    public void Fill(CarView? car)
    {
        if (car == shaded) return;
        if (shade.IsAlive()) shade.Destroy();
        foreach ((MaterialChange look, Color? before) in changed) look.Color = before;
        foreach ((MeshView view, Mesh before, Mesh now) in shaped)
            if (view.Mesh == now)
                view.Mesh = before;
        changed.Clear();
        shaped.Clear();
        (shaded, shade) = (car, null);
        if (car == null || PaneOf(car, "windshield") is not { } front || PaneOf(car, "rear window") is not { } back) return;
        shade = car.Object.AddChild("shade of the cabin");
        shade.Add(new MeshView { Mesh = Make(front, back), IsAside = true });
        LetLightIn(car);
    }

    void LetLightIn(CarView car)
    {
        views.Clear();
        car.Quorv.VisibleRoot.GetInTree(views);
        foreach (MeshView view in views)
            foreach ((string slot, float brighter) in lit)
            {
                if (view.Mesh?.Slots.FirstOrDefault(known => known.Name == slot) is not { } found) continue;
                if (slot == Dashboard && view.Mesh.Slots.All(static known => known.Name != MeshPainter.Outside)) Shape(view, view.Mesh, car);
                MaterialChange look = view.Change(slot);
                changed.Add((look, look.Color));
                Color color = look.Color ?? found.Material.Color;
                look.Color = new Color(color.R * brighter, color.G * brighter, color.B * brighter, color.A);
            }
    }

    /// <summary>Its top lies in the light of the sky, and its front, which looks at the driver, in the shade of that.</summary>
    void Shape(MeshView view, Mesh mesh, CarView car)
    {
        Vector3 way = view.Transform.DirectionToLocal(car.Transform.DirectionToWorld(fromWindshield));
        MeshVertex[] corners = mesh.Vertices.ToArray();
        for (int i = 0; i < corners.Length; i++) corners[i] = corners[i].Shaded(float.Lerp(Away, 1, Math.Clamp(Vector3.Dot(corners[i].Normal, way), 0, 1)));
        Mesh now = mesh.Copy();
        now.Reshape(corners);
        view.Mesh = now;
        shaped.Add((view, mesh, now));
    }

    /// <summary>As the car sees it. A car without a roof has none behind.</summary>
    static Bounds? PaneOf(CarView car, string place) =>
        car.Quorv.VisibleRoot.FindBelow(place) is { ActiveInTree: true } pane && pane.GetInTree<MeshView>() is { Mesh: { } mesh } view ? mesh.Whole.Bounds.Placed(view.Transform.ToWorld * car.Transform.ToLocal) : null;

    static Mesh Make(Bounds front, Bounds back)
    {
        float low = MathF.Min(front.Min.Y, back.Min.Y) - Below, top = front.Max.Y + Beyond, wide = front.Max.X + Aside;
        Vector3[] corners = new Vector3[8];
        for (int i = 0; i < 8; i++)
        {
            bool isLow = (i & 1) == 0, isBehind = (i & 2) == 0;
            // On with the slope of the pane.
            Bounds pane = isBehind ? back : front;
            float height = isLow ? low : top, along = pane.Size.Z * (pane.Max.Y - height) / pane.Size.Y;
            corners[i] = new Vector3((i & 4) == 0 ? -wide : wide, height, isBehind ? pane.Max.Z - along - Beyond : pane.Min.Z + along + Beyond);
        }
        // Whoever sits in it looks at the backs of all sides, which nobody sees.
        int[] sides = [0, 1, 3, 0, 3, 2, 4, 6, 7, 4, 7, 5, 0, 4, 5, 0, 5, 1, 2, 3, 7, 2, 7, 6, 1, 5, 7, 1, 7, 3, 0, 2, 6, 0, 6, 4];
        Vector3 middle = (corners[0] + corners[7]) / 2;
        for (int i = 0; i < sides.Length; i += 3)
        {
            Vector3 a = corners[sides[i]], outwards = Vector3.Cross(corners[sides[i + 1]] - a, corners[sides[i + 2]] - a);
            if (Vector3.Dot(outwards, a - middle) < 0) (sides[i + 1], sides[i + 2]) = (sides[i + 2], sides[i + 1]);
        }
        return new Mesh([.. corners.Select(corner => new MeshVertex(corner, Vector3.Normalize(corner - middle)))], sides, [new MeshPart(0, 0, sides.Length)], [new MeshSlot("shade", new Material())]);
    }
}
