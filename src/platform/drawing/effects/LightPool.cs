using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// The patch that a weak lamp lights up on the ground. Where light is worked out for corners, a road has none so near to each
/// other: there the lamp itself would draw triangles, and this stands for it.
/// </summary>
[Needs<Lamp>]
public sealed class LightPool : Effect, ILateFrame
{
    const float Reach = 60, Above = 0.025f;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain), WithTriggers: false);

    /// <summary>How wide and how long it is.</summary>
    public Vector2 Size = new(2.4f, 3);

    /// <summary>How far ahead of the lamp its middle lies.</summary>
    public float Ahead = 0.6f;

    /// <summary>What the ground gives back of the lamp's light.</summary>
    public float Share = 0.03f;

    Lamp? lamp;
    Vector3 middle, up;

    void ILateFrame.LateFrame(float seconds)
    {
        lamp ??= Object.Get<Lamp>()!;
        lamp.HasPool = Stage.Drawing.Quality.IsPlain;
        up = Vector3.Zero;
        if (!lamp.HasPool || !lamp.Enabled || lamp.Brightness <= 0) return;
        if (!Stage.Physics.Ray(Transform.Position + Transform.Forward * Ahead, -Vector3.UnitY, lamp.Range / 2, ground, out Hit hit)) return;
        (middle, up) = (hit.Point, hit.Normal);
    }

    internal override void Show(QuadList list)
    {
        if (up == Vector3.Zero || lamp is not { Enabled: true }) return;
        float opacity = Math.Clamp((Reach - Vector3.Distance(middle, list.View.Position)) / 20, 0, 1);
        if (opacity <= 0 || !list.Frustum.Sees(middle, Size.Y)) return;
        Vector3 side = Vector3.Normalize(Vector3.Cross(up, Transform.Forward)), ahead = Vector3.Cross(side, up) * (Size.Y / 2), at = middle + up * Above;
        ref Quad quad = ref list.Add(middle, isOnGround: true);
        quad.Span(at - ahead, at + ahead, side * (Size.X / 2), side * (Size.X / 2), opacity, opacity);
        (quad.Light, quad.Cell, quad.Manner) = (new Vector4(Light.Of(lamp.Color) * (lamp.Brightness * Share), 1), QuadShape.Halo.Cell(), Vector4.Zero);
    }
}
