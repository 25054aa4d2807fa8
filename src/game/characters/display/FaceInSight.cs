namespace Kestrum;

/// <summary>Lies unseen over the face of whoever the player looks at, so that no marker for anything behind him comes there.</summary>
[Needs<ClearOfMarkers>]
public sealed class FaceInSight : CanvasComponent, ILateFrame
{
    const float Chin = 1.35f, Crown = 1.9f; // metres

    [Handed] readonly IWithPlayer world = null!;

    Entity? seen;
    bool isPerson;

    ClearOfMarkers Room => field ??= Object.Get<ClearOfMarkers>()!;

    /// <summary>After the camera has moved, and before any marker does.</summary>
    public override int FrameOrder => 1090;

    public void LateFrame(float seconds)
    {
        Entity? now = world.player?.state.entLookAt;
        if (now != seen) (seen, isPerson) = (now, now.IsAlive() && now.Object.Get<Face>() != null);
        bool isThere = isPerson && seen.IsAlive() && Stage.Drawing.Camera != null;
        if (Room.Enabled != isThere) Room.Enabled = isThere;
        if (!isThere) return;
        Vector3 chin = Stage.Drawing.Camera!.ToScreen(seen!.Transform.Position + Chin * Vector3.UnitY), crown = Stage.Drawing.Camera.ToScreen(seen.Transform.Position + Crown * Vector3.UnitY);
        float scale = Rect.Canvas!.Scale, high = MathF.Round((crown.Y - chin.Y) / scale);
        Rect.Size = new Vector2(high);
        Rect.Position = new Vector2(MathF.Round(chin.X / scale), MathF.Round(chin.Y / scale));
    }
}
