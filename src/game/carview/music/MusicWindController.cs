namespace Kestrum;

/// <summary>Cloth that hangs from a line, such as flags: a beat blows it about, and it settles again.</summary>
[Needs<MeshView>]
public sealed class MusicWindController : Component, IEveryFrame
{
    const float FallOff = 1.1f; // of the wind, in a second
    const float LeastWind = 0.004f, LeastLength = 0.15f; // the line itself is shorter than that

    /// <summary>In meters: how far the lower edge flies at the strongest.</summary>
    public float powerMax = 0.3f;

    MeshVertex[] still = [], blown = [];
    float[] lengths = [];
    float val, phase;

    /// <summary>0 to 1.</summary>
    public void Beat(float strength)
    {
        val = MathF.Max(val, strength);
        Enabled = true;
    }

    public void EveryFrame(float seconds)
    {
        if (still.Length == 0) Learn();
        val = MathF.Max(val - FallOff * seconds, 0);
        phase += seconds * (6 + 8 * val);
        Blow(val > LeastWind ? val * powerMax : 0);
        if (val <= 0) Enabled = false;
    }

    protected override void OnCreated() => Enabled = false;

    /// <summary>Of each triangle the highest corner hangs on the line, and the others swing as far below it as they are.</summary>
    void Learn()
    {
        MeshView view = Object.Get<MeshView>()!;
        Mesh mesh = view.Mesh = view.Mesh!.Copy();
        (still, blown, lengths) = (mesh.Vertices.ToArray(), mesh.Vertices.ToArray(), new float[mesh.Vertices.Length]);
        for (int i = 0; i < mesh.Triangles.Length; i += 3)
        {
            ReadOnlySpan<int> corners = mesh.Triangles.Slice(i, 3);
            float top = MathF.Max(still[corners[0]].Position.Y, MathF.Max(still[corners[1]].Position.Y, still[corners[2]].Position.Y));
            foreach (int corner in corners)
                if (top - still[corner].Position.Y > LeastLength)
                    lengths[corner] = top - still[corner].Position.Y;
        }
    }

    void Blow(float wind)
    {
        for (int i = 0; i < still.Length; i++)
        {
            if (lengths[i] == 0) continue;
            Vector3 place = still[i].Position;
            float way = wind * (0.35f + 0.65f * MathF.Sin(phase + place.X * 2.3f + place.Z));
            // What flies aside comes up: no cloth gets longer.
            float up = lengths[i] - MathF.Sqrt(MathF.Max(lengths[i] * lengths[i] - way * way, 0));
            blown[i] = still[i].MovedTo(place + new Vector3(way * 0.35f, up, way), still[i].Normal);
        }
        Object.Get<MeshView>()!.Mesh!.Reshape(blown);
    }
}
