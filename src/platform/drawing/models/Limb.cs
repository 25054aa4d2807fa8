using System.Numerics;

namespace Kestrum.Platform;

/// <summary>An arm, a leg or a head, and the box that it fills.</summary>
/// <param name="Joint">Which it follows.</param>
/// <param name="ToMesh">From the box, which lies along the limb.</param>
readonly record struct Limb(int Joint, Matrix4x4 ToMesh, Bounds Reach)
{
    // In metres. Cloth between two limbs belongs to both.
    const float Smallest = 0.13f, Cloth = 0.02f;

    public static Limb[] Find(Mesh mesh, MeshSkin skin, IReadOnlyList<Transform> joints)
    {
        List<Vector3>[] corners = [.. joints.Select(static _ => new List<Vector3>())];
        for (int i = 0; i < skin.Pulls.Length; i++) corners[skin.Pulls[i].Leader].Add(mesh.Corners[i].Position);
        List<Limb> limbs = [];
        // Joints come after those that they hang on.
        for (int joint = joints.Count - 1; joint >= 0; joint--)
        {
            if (corners[joint].Count == 0) continue;
            Limb limb = Around(corners[joint], joint, skin);
            int upper = UpperOf(joint, joints);
            if (upper >= 0 && limb.Reach.Size.Length() < Smallest) corners[upper].AddRange(corners[joint]);
            else limbs.Add(limb);
        }
        return [.. limbs];
    }

    static int UpperOf(int joint, IReadOnlyList<Transform> joints)
    {
        for (int upper = joint - 1; upper >= 0; upper--)
            if (joints[upper].Object == joints[joint].Object.Parent) return upper;
        return -1;
    }

    static Limb Around(List<Vector3> corners, int joint, MeshSkin skin)
    {
        Matrix4x4.Invert(skin.ToJoints[joint], out Matrix4x4 made);
        Vector3 middle = corners.Aggregate(Vector3.Zero, static (sum, corner) => sum + corner) / corners.Count, along = Vector3.Normalize(middle - made.Translation + new Vector3(1e-5f));
        var turn = Quaternion.Normalize(new Quaternion(Vector3.Cross(Vector3.UnitZ, along), 1 + along.Z));
        Matrix4x4 toMesh = Matrix4x4.CreateFromQuaternion(turn), toLimb = Matrix4x4.Transpose(toMesh);
        Vector3 from = Vector3.Transform(corners[0], toLimb), to = from;
        foreach (Vector3 corner in corners) (from, to) = (Vector3.Min(from, Vector3.Transform(corner, toLimb)), Vector3.Max(to, Vector3.Transform(corner, toLimb)));
        return new Limb(joint, toMesh, new Bounds(from - new Vector3(Cloth), to + new Vector3(Cloth)));
    }
}
