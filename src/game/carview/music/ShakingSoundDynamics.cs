namespace Kestrum;

/// <summary>Lets the cones of a speaker pump.</summary>
public sealed class ShakingSoundDynamics : Component
{
    const float PumpsPerSecond = 17;

    /// <summary>Materials that cones and what they hang on are made of; the models use them for nothing else on a speaker.</summary>
    static readonly string[] cones = ["cone", "rubber", "anodized_red"];

    /// <summary>In meters, at the softest and at the loudest.</summary>
    public Vector2 minMax = new(0, 0.012f);

    [NotAuthored] public float magnitude;

    MeshVertex[] still = [], moved = [];
    bool[] isCone = [];
    Vector3 outward;
    float phase;
    bool isMoved;

    public void Shake(float fades, float seconds)
    {
        if (magnitude <= 0 || still.Length == 0) return;
        magnitude = MathF.Max(magnitude - fades * seconds, 0);
        phase += seconds * PumpsPerSecond;
        Move(magnitude <= 0.01f ? 0 : float.Lerp(minMax.X, minMax.Y, magnitude) * MathF.Sin(phase * MathF.Tau));
    }

    public void Rest()
    {
        magnitude = 0;
        if (isMoved) Move(0);
    }

    protected override void OnCreated()
    {
        if (Object.Get<MeshView>() is not { Mesh: { } mesh } view || !mesh.Slots.Any(IsCone)) return;
        view.Mesh = mesh = mesh.Copy();
        (still, moved, isCone) = (mesh.Vertices.ToArray(), mesh.Vertices.ToArray(), new bool[mesh.Vertices.Length]);
        foreach (MeshPart part in mesh.Parts)
            if (IsCone(mesh.Slots[part.Slot]))
                foreach (int corner in mesh.Triangles.Slice(part.First, part.Count))
                    (isCone[corner], outward) = (true, outward + still[corner].Normal);
        // Around a cone all slopes cancel each other out.
        outward = outward == Vector3.Zero ? Vector3.UnitZ : Vector3.Normalize(outward);
    }

    static bool IsCone(MeshSlot slot) => Array.Exists(cones, name => slot.Name.StartsWith(name, StringComparison.Ordinal));

    void Move(float way)
    {
        isMoved = way != 0;
        for (int i = 0; i < still.Length; i++)
            if (isCone[i])
                moved[i] = still[i].MovedTo(still[i].Position + outward * way, still[i].Normal);
        Object.Get<MeshView>()!.Mesh!.Reshape(moved);
    }
}
