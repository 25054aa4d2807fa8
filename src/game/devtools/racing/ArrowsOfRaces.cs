namespace Kestrum;

/// <summary>Looks for boards whose arrows send drivers another way than their race goes.</summary>
sealed class ArrowsOfRaces(Content content)
{
    const float Every = 6, Nearest = 15, Furthest = 100, Behind = 25, EyeHeight = 1.2f; // metres
    const float Before = 0.9f, Facing = 0.6f; // how straight ahead a board stands, and how straight one looks at it
    const float LeastTurn = 15; // degrees

    readonly Mesh left = MeshOf(content, "bend left"), right = MeshOf(content, "bend right");

    /// <summary>Of all boards below these, the ones that a driver reads on his way and that point elsewhere.</summary>
    public IEnumerable<string> Against(DrivingLine line, params ReadOnlySpan<SceneObject> places)
    {
        List<MeshView> views = [];
        foreach (SceneObject place in places) place.GetInTree(views, includeInactive: true);
        return views.Where(view => view.Mesh == left && Misleads(view.Transform, line, -1) || view.Mesh == right && Misleads(view.Transform, line, 1))
            .Select(static view => $"the arrows of '{view.Object.Path}' point away from where the race goes; turn them, or close the street with something else");
    }

    static Mesh MeshOf(Content content, string board) => content.Template($"models/pan_things/{board}").Root.GetInTree<MeshView>(includeInactive: true)!.Mesh!;

    static bool Misleads(Transform board, DrivingLine line, int side)
    {
        for (float along = 0; along < line.Length; along += Every)
        {
            Vector3 ahead = line.Forward(along), to = board.Position - line.Place(along, 0) - EyeHeight * Vector3.UnitY;
            float far = to.Length();
            if (far is < Nearest or > Furthest || Vector3.Dot(ahead, to) < Before * far || Vector3.Dot(board.Forward, to) > -Facing * far) continue;
            Vector3 then = line.Forward(along + far + Behind);
            if (Smooth.AngleBetween(Heading(ahead), Heading(then)) * side < LeastTurn) return true;
        }
        return false;
    }

    static float Heading(Vector3 way) => MathF.Atan2(way.X, way.Z) * (180 / MathF.PI);
}
