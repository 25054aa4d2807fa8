using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>Up to four joints that pull at a corner, and how much each does; 255 in all.</summary>
[StructLayout(LayoutKind.Sequential)]
readonly struct Pull
{
    readonly uint joints, shares;

    /// <summary>One byte for each.</summary>
    public uint Joints => joints;
    public uint Shares => shares;

    public Pull(Vector4 joints, Vector4 shares)
    {
        shares /= MathF.Max(shares.X + shares.Y + shares.Z + shares.W, 1e-6f);
        uint y = Byte(shares.Y), z = Byte(shares.Z), w = Byte(shares.W);
        // What rounding leaves over goes to the first one, or corners would drift towards the middle of the world.
        this.shares = 255 - Math.Min(y + z + w, 255) | y << 8 | z << 16 | w << 24;
        this.joints = (uint)joints.X | (uint)joints.Y << 8 | (uint)joints.Z << 16 | (uint)joints.W << 24;

        static uint Byte(float share) => (uint)MathF.Round(Math.Clamp(share, 0, 1) * 255);
    }

    /// <summary>The joint that pulls most.</summary>
    public int Leader
    {
        get
        {
            int leader = 0;
            for (int i = 1; i < 4; i++)
                if ((shares >> 8 * i & 255) > (shares >> 8 * leader & 255)) leader = i;
            return (int)(joints >> 8 * leader & 255);
        }
    }
}

/// <summary>Which joints a mesh follows. They are those of a <see cref="Skeleton"/>, in its order.</summary>
sealed class MeshSkin(Pull[] pulls, Matrix4x4[] toJoints, int middle)
{
    Limb[]? limbs;

    /// <summary>For each corner.</summary>
    public Pull[] Pulls => pulls;

    /// <summary>From the space of the mesh into that of each joint, as they stood to each other when it was made.</summary>
    public Matrix4x4[] ToJoints => toJoints;

    /// <summary>The joint that stays nearest to the middle of the mesh.</summary>
    public int Middle => middle;

    /// <summary>What of a body moves as one piece: fingers count to their hand, and a face to its head.</summary>
    public Limb[] LimbsOf(Mesh mesh, IReadOnlyList<Transform> joints) => limbs ??= Limb.Find(mesh, this, joints);
}
