namespace Kestrum;

/// <summary>The console's clock shows the hour that it is where the player sits. Only in his own car: nobody else's is read.</summary>
public sealed class DashboardClock : Component, IEveryFrame
{
    /// <summary>Where it lies on the sheet that all dials are printed on, and its figures within it, from above, as shares.</summary>
    static readonly Vector2 first = new(0, 0.406f), last = new(0.313f, 0.557f);
    const float FiguresAt = 0.385f, Before = 0.002f; // metres

    [Handed] readonly IWithCar world = null!;
    [Authored] Template figures = null!;

    MeshView? dashboard;
    Label? text;
    int shown = -1;

    public void EveryFrame(float seconds)
    {
        if (world.mainCarView is not { } car || car.Object != Object.GetUpwards<CarView>()?.Object) return;
        if (!dashboard.IsAlive()) FindDashboard(car);
        DateTime now = Stage.Clock.LocalTime;
        int minute = now.Hour * 60 + now.Minute;
        if (text == null || minute == shown) return;
        shown = minute;
        text.Text = $"{now:HH:mm}";
    }

    void FindDashboard(CarView car)
    {
        List<MeshView> views = [];
        car.Quorv.VisibleRoot.FindBelow("dashboard")?.GetInTree(views, includeInactive: true);
        dashboard = views.FirstOrDefault();
        foreach (MeshView view in views)
            if (view.Mesh is { } mesh && FindFace(mesh) is { } face)
            {
                SceneObject there = figures.Spawn(view.Object);
                there.Transform.SetLocalPose(face.Place, face.Rotation);
                (text, shown) = (there.GetInTree<Label>(), -1);
                return;
            }
    }

    /// <summary>By the corners that wear this piece of the sheet, as a driver sees them.</summary>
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
        var turned = new Matrix4x4(across.X, across.Y, across.Z, 0, above.X, above.Y, above.Z, 0, ahead.X, ahead.Y, ahead.Z, 0, 0, 0, 0, 1);
        return ((top + bottom) / 4 + up * (0.5f - FiguresAt) - ahead * Before, Quaternion.CreateFromRotationMatrix(turned));
    }
}
