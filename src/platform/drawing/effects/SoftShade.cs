using System.Numerics;

namespace Kestrum.Platform;

/// <summary>The soft darkness below something wide, where no light of the sky arrives. It moves with its object or another one.</summary>
public sealed class SoftShade : Effect
{
    const float Reach = 70, Ends = 0.13f, Margin = 0.12f, Above = 0.03f;

    /// <summary>Hardly any ground is as even as its four corners: what rises so many meters through it is dark, too.</summary>
    [NotAuthored] public float Bumps = 0.1f;

    /// <summary>How much of the light it takes away in the middle.</summary>
    public float Darkness = 0.8f;

    /// <summary>How wide and how long it is below something that stands; whoever moves says where it lies.</summary>
    public Vector2 Size;

    Transform? owner;
    Vector3 frontLeft, frontRight, rearLeft, rearRight;
    float strength;

    /// <summary>Where its corners lie, as places on what it moves with. The strength is a share of its darkness.</summary>
    public void Lie(Transform below, Vector3 frontLeft, Vector3 frontRight, Vector3 rearLeft, Vector3 rearRight, float strength) =>
        (owner, this.frontLeft, this.frontRight, this.rearLeft, this.rearRight, this.strength) = (below, frontLeft, frontRight, rearLeft, rearRight, strength);

    protected override void OnCreated()
    {
        if (Size == default) return;
        (float side, float end) = (Size.X / 2 + Margin, Size.Y / 2 + Margin);
        Lie(Transform, new(-side, Above, end), new(side, Above, end), new(-side, Above, -end), new(side, Above, -end), 1);
    }

    internal override void Show(QuadList list)
    {
        if (strength <= 0 || owner is not { IsDestroyed: false }) return;
        Vector3 middle = owner.PointToWorld((frontLeft + rearRight) / 2);
        float far = Vector3.Distance(middle, list.View.Position), opacity = Darkness * strength * Math.Clamp((Reach - far) / 20, 0, 1);
        if (opacity <= 0 || !list.Frustum.Sees(middle, Vector3.Distance(frontLeft, rearRight) / 2)) return;
        // The shape is soft at its sides; in front and behind, the corners fade.
        Add(list, middle, 0, Ends, 0, opacity);
        Add(list, middle, Ends, 1 - Ends, opacity, opacity);
        Add(list, middle, 1 - Ends, 1, opacity, 0);
    }

    void Add(QuadList list, Vector3 middle, float from, float to, float fromOpacity, float toOpacity)
    {
        ref Quad quad = ref list.Add(middle, isOnGround: true);
        quad.FromLeft = new Vector4(owner!.PointToWorld(Vector3.Lerp(rearLeft, frontLeft, from)), fromOpacity);
        quad.FromRight = new Vector4(owner.PointToWorld(Vector3.Lerp(rearRight, frontRight, from)), fromOpacity);
        quad.ToLeft = new Vector4(owner.PointToWorld(Vector3.Lerp(rearLeft, frontLeft, to)), toOpacity);
        quad.ToRight = new Vector4(owner.PointToWorld(Vector3.Lerp(rearRight, frontRight, to)), toOpacity);
        (quad.Light, quad.Cell, quad.Manner) = (Vector4.Zero, QuadShape.Line.Cell(), new QuadManner(-Bumps, 0, 0).ToVector());
    }
}
