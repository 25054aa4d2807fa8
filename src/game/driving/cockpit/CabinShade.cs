namespace Kestrum;

/// <summary>
/// At the lowest quality each pixel of a shadow on his dashboard would be a tooth, and finer ones cost too much. So no sun
/// gets through the panes of the car he sits in: something unseen fills the cabin.
/// </summary>
sealed class CabinShade
{
    // In metres: below the panes, to their sides, and beyond them, for the pillars.
    const float Below = 0.3f, Aside = 0.08f, Beyond = 0.03f;

    SceneObject? shade;
    CarView? shaded;

    /// <summary>No car when nobody looks out of one, or where the sun may come in.</summary>
    public void Fill(CarView? car)
    {
        if (car == shaded) return;
        if (shade.IsAlive()) shade.Destroy();
        (shaded, shade) = (car, null);
        if (car == null || PaneOf(car, "windshield") is not { } front || PaneOf(car, "rear window") is not { } back) return;
        shade = car.Object.AddChild("shade of the cabin");
        shade.Add(new MeshView { Mesh = Make(front, back), IsAside = true });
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
