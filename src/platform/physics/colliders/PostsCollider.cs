using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Kestrum.Platform;

/// <summary>Upright posts of one size, such as the trunks of a wood: together they take a quarter of the memory of single ones.</summary>
public sealed class PostsCollider : Collider
{
    /// <summary>In the object's own space.</summary>
    public Vector3[] Feet { get; set { field = value; Reshape(); } } = [];
    public float Radius { get; set { field = value; Reshape(); } } = 0.5f;
    public float Height { get; set { field = value; Reshape(); } } = 2;

    private protected override RigidBodyShape MakeShape(Vector3 scale) => new CylinderShape(Height, Radius);

    private protected override RigidBodyShape[] MakeShapes(Vector3 scale, bool standsAlone)
    {
        RigidBodyShape post = MakeShape(scale);
        return [.. Feet.Select(foot => new PlacedShape(this, post, foot * scale + new Vector3(0, Height / 2, 0)))];
    }
}
