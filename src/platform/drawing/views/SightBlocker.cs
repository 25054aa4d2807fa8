using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Walls without a gap below them, such as a house: what they hide from the camera is not drawn.</summary>
public sealed class SightBlocker : Component
{
    /// <summary>Less rather than more: whatever it covers has to be solid. In the object's own space.</summary>
    public Vector3 Size = Vector3.One;
    public Vector3 Center;

    /// <summary>The corners of its top, in the world. It never moves.</summary>
    internal Vector3[] Top { get; } = new Vector3[4];

    protected override void OnEnabled()
    {
        for (int i = 0; i < 4; i++)
            Top[i] = Transform.PointToWorld(Center + Size / 2 * new Vector3(i is 0 or 3 ? -1 : 1, 1, i < 2 ? -1 : 1));
        Stage.Drawing.SightBlockers.Add(this);
    }

    protected override void OnDisabled() => Stage.Drawing.SightBlockers.Remove(this);
}
