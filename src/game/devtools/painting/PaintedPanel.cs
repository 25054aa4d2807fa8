namespace Kestrum;

/// <summary>Lets the mouse paint on a panel. It wears a picture of its own, so others of its material stay as they are.</summary>
[Needs<MeshView>]
public sealed class PaintedPanel : Component, IEveryFrame
{
    const float Reach = 12, PixelsPerDab = 4;
    const int MostDabs = 64, PictureSize = 1024;

    public string Slot = "paint_color";
    public Color Paint = new(0.12f, 0.35f, 0.7f);

    /// <summary>Of a dab, in meters.</summary>
    public float Radius = 0.045f;
    public float Softness = 0.7f;

    readonly RenderTexture picture = new() { Width = PictureSize, Height = PictureSize }, mask = new() { Width = PictureSize, Height = PictureSize };
    Mesh mesh = null!;
    Vector2 last;

    /// <summary>The painted share of the panel, 0 to 1.</summary>
    public float Coverage => Stage.Drawing.Painter.Coverage(picture, mask);

    protected override void OnStarted()
    {
        MeshView view = Object.Get<MeshView>()!;
        mesh = view.Mesh!;
        int slot = 0;
        while (mesh.Slots[slot].Name != Slot) slot++;
        Material material = view.MaterialOf(slot);
        MaterialChange change = view.Change(Slot);
        TexturePainter painter = Stage.Drawing.Painter;
        // The opacity tells what has been painted; solid things show none.
        painter.Copy(change.ColorMap ?? material.ColorMap, picture, (change.Color ?? material.Color) with { A = 0 });
        painter.Clear(mask, default);
        painter.Fill(mask, mesh, slot, Color.White);
        (change.ColorMap, change.Color) = (picture, Color.White);
        Object.Add(new MeshCollider());
    }

    public void EveryFrame(float seconds)
    {
        Vector2 pointer = Stage.Input.Pointer;
        if (Stage.Input.IsHeld(Key.LeftButton)) Stroke(Stage.Input.WasPressed(Key.LeftButton) ? pointer : last, pointer);
        last = pointer;
    }

    /// <summary>Between two pixels of the screen. A fast hand leaves a line, not dots.</summary>
    public void Stroke(Vector2 from, Vector2 to)
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        int dabs = Math.Clamp((int)(Vector2.Distance(from, to) / PixelsPerDab), 1, MostDabs);
        for (int i = 1; i <= dabs; i++)
        {
            (Vector3 eye, Vector3 way) = camera.RayAt(Vector2.Lerp(from, to, i / (float)dabs));
            if (Stage.Physics.Ray(eye, way, Reach, LayerMask.All, out Hit hit) && hit.Object == Object && Wears(hit.Triangle))
                Stage.Drawing.Painter.Paint(picture, hit.TextureCoordinate, Radius * ShareOfMeter(hit.Triangle), Paint, Softness);
        }
    }

    /// <summary>Panels take up more or less of their picture than others of their size.</summary>
    float ShareOfMeter(int triangle)
    {
        (MeshVertex a, MeshVertex b, MeshVertex c) = (Corner(0), Corner(1), Corner(2));
        (Vector2 ab, Vector2 ac) = (b.TexturePlace - a.TexturePlace, c.TexturePlace - a.TexturePlace);
        float area = Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Length();
        return area == 0 ? 0 : MathF.Sqrt(MathF.Abs(ab.X * ac.Y - ab.Y * ac.X) / area);

        MeshVertex Corner(int number) => mesh.Vertices[mesh.Triangles[triangle * 3 + number]];
    }

    bool Wears(int triangle)
    {
        foreach (MeshPart part in mesh.Parts)
            if (triangle * 3 >= part.First && triangle * 3 < part.First + part.Count)
                return mesh.Slots[part.Slot].Name == Slot;
        return false;
    }
}
