namespace Kestrum;

/// <summary>The console's clock tells the hour of the light outside. Only in his own car: nobody else's is read.</summary>
public sealed class DashboardClock : Component
{
    /// <summary>Where it lies on the sheet that all dials are printed on, as shares of that.</summary>
    static readonly Vector2 first = new(0, 0.406f), last = new(0.313f, 0.557f);

    /// <summary>In meters: the printed figures are covered by glass, and the new ones lie on it.</summary>
    const float GlassWidth = 0.083f, GlassHeight = 0.029f, Before = 0.002f, FigureHeight = 0.0165f;

    /// <summary>The middle of the printed figures, as a share of the clock's height from above.</summary>
    const float FiguresAt = 0.385f;
    const float LooksAgain = 1;

    /// <summary>In meters. From behind the car they would be a dot of 500 triangles.</summary>
    const float ReadUntil = 3;

    [Handed] readonly IWithCar world = null!;

    static readonly MeshSlot glass = new("glass", new Material { Color = new Color(0.0015f, 0.002f, 0.0015f) }),
        figures = new("figures", new Material { Color = new Color(0.05f, 0.3f, 0.12f), Glow = new Color(0.2f, 0.9f, 0.4f) });

    MeshView? text;
    int shown = -1;

    protected override void OnEnabled() => StartRoutine(Run());

    IEnumerator<Wait> Run()
    {
        while (true)
        {
            if (world.mainCarView is { } car && car.Object == Object.GetUpwards<CarView>()?.Object && Stage.Scenes.FindFirst<DayTimes>() is { } day)
            {
                if (!text.IsAlive()) Build(car);
                if (text != null && day.Minutes != shown) Show(day.Minutes);
            }
            yield return Wait.Seconds(LooksAgain);
        }
    }

    void Show(int minutes)
    {
        shown = minutes;
        text!.Mesh = TextShape.Cut(Stage.Content.Asset<Font>("ui/fonts/strong"), $"{minutes / 60 % 24}:{minutes % 60:00}", figures).Mesh;
    }

    void Build(CarView car)
    {
        List<MeshView> views = [];
        car.Quorv.VisibleRoot.FindBelow("dashboard")?.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
            if (view.Mesh is { } mesh && FindFace(mesh) is { } face)
            {
                SceneObject clock = view.Object.AddChild("clock");
                clock.Transform.SetLocalPose(face.Place, face.Rotation);
                clock.Add(new MeshView { Mesh = MakeGlass(), CastsShadow = false });
                SceneObject line = clock.AddChild("figures");
                line.Transform.LocalPosition = Before * Vector3.UnitZ;
                line.Transform.LocalScale = new Vector3(FigureHeight / 0.7f, FigureHeight / 0.7f, 1);
                (text, shown) = (line.Add(new MeshView { CastsShadow = false, ShownUntil = ReadUntil }), -1);
                return;
            }
    }

    static Mesh MakeGlass()
    {
        Vector3 right = GlassWidth / 2 * Vector3.UnitX, up = GlassHeight / 2 * Vector3.UnitY;
        MeshVertex[] corners = [new(right - up, Vector3.UnitZ), new(right + up, Vector3.UnitZ), new(up - right, Vector3.UnitZ), new(-right - up, Vector3.UnitZ)];
        return new Mesh(corners, [0, 1, 2, 0, 2, 3], [new MeshPart(0, 0, 6)], [glass]);
    }

    /// <summary>By the corners that wear this piece of the sheet, as a driver sees them; Z leads out of it.</summary>
    static (Vector3 Place, Quaternion Rotation)? FindFace(Mesh mesh)
    {
        Vector3 left = default, right = default, top = default, bottom = default;
        var corners = new HashSet<int>();
        foreach (MeshPart part in mesh.Parts)
        {
            if (mesh.Slots[part.Slot].Name != "dial") continue;
            foreach (int at in mesh.Triangles.Slice(part.First, part.Count))
            {
                MeshVertex corner = mesh.Vertices[at];
                Vector2 place = corner.TexturePlace;
                if (place.X < first.X || place.Y < first.Y || place.X > last.X || place.Y > last.Y || !corners.Add(at)) continue;
                if (place.X < (first.X + last.X) / 2) left += corner.Position;
                else right += corner.Position;
                if (place.Y < (first.Y + last.Y) / 2) top += corner.Position;
                else bottom += corner.Position;
            }
        }
        if (corners.Count != 4) return null;
        Vector3 across = Vector3.Normalize(right - left), up = (top - bottom) / 2;
        Vector3 ahead = Vector3.Cross(across, Vector3.Normalize(up)), above = Vector3.Cross(ahead, across);
        var turned = new Matrix4x4(-across.X, -across.Y, -across.Z, 0, above.X, above.Y, above.Z, 0, -ahead.X, -ahead.Y, -ahead.Z, 0, 0, 0, 0, 1);
        return ((top + bottom) / 4 + up * (0.5f - FiguresAt) - ahead * Before, Quaternion.CreateFromRotationMatrix(turned));
    }
}
