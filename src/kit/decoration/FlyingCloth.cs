/*
 * Keeps the mesh at rest as the source and each late frame rewrites a copy of it, so the waves
 * never build on the frame before.
 */
namespace Kestrum;

/// <summary>Waves run through a flag, from its edge at the pole outwards. As it was made, it waves as far as it ever will.</summary>
public sealed class FlyingCloth : Component, ILateFrame
{
    const float SeenUntil = 120, WavesASecond = 1.1f, WavesAlong = 1.1f;

    Mesh still = null!, waving = null!;
    MeshVertex[] corners = [];
    float length, depth;

    protected override void OnCreated()
    {
        MeshView view = Object.Get<MeshView>()!;
        still = view.Mesh!;
        // The view gets its own copy, so bending it leaves the source mesh as it was.
        view.Mesh = waving = still.Copy();
        corners = still.Vertices.ToArray();
        Bounds room = still.Bounds;
        length = MathF.Max(room.Max.X, -room.Min.X);
        depth = MathF.Max(room.Max.Z, -room.Min.Z);
    }

    public void LateFrame(float seconds)
    {
        // Farther off than 120 the cloth keeps its last shape, which saves the work.
        if (Stage.Drawing.Camera is not { } camera || Vector3.DistanceSquared(camera.Transform.Position, Transform.Position) > SeenUntil * SeenUntil) return;
        // A wave repeats at each whole number, so wrapping at 1000 makes no jump and keeps the
        // float precise.
        float time = (float)(Stage.Clock.Seconds * WavesASecond % 1000);
        ReadOnlySpan<MeshVertex> from = still.Vertices;
        for (int i = 0; i < corners.Length; i++)
        {
            Vector3 place = from[i].Position;
            float share = MathF.Abs(place.X) / length, angle = (share * WavesAlong - time + place.Y * 0.12f) * MathF.Tau;
            // The derivative of the depth below along X, from which the normal follows.
            float slope = depth / length * (MathF.Sin(angle) + share * WavesAlong * MathF.Tau * MathF.Cos(angle)) * MathF.Sign(place.X);
            float side = from[i].Normal.Z < 0 ? -1 : 1;
            corners[i] = from[i].MovedTo(place with { Z = depth * share * MathF.Sin(angle) }, Vector3.Normalize(new Vector3(-slope, 0, 1)) * side);
        }
        waving.Reshape(corners);
    }
}
