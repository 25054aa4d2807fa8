namespace Kestrum;

/// <summary>A piece of a car that was hit, with the mesh it shared with others before.</summary>
sealed class DentedPanel(MeshView view)
{
    const string Paint = "paint_color", Plate = "plate ";
    static readonly string[] padded = ["seat", "dashboard", "steering wheel"];
    const float LongestEdge = 0.05f; // metres; finer folds are not seen
    const float Scratched = 0.35f;

    readonly Mesh whole = view.Mesh!;
    readonly BentMesh bent = new(view.Mesh!);
    readonly bool isPlate = view.Object.Name.StartsWith(Plate, StringComparison.Ordinal), isPadded = padded.Any(name => view.Object.Name.StartsWith(name, StringComparison.Ordinal));

    readonly HashSet<int> taken = [];

    // Only while it changes bit by bit.
    Mesh? moving;
    MeshVertex[] corners = [];

    /// <summary>How it will look after the last hit.</summary>
    public Mesh Damaged => bent.Mesh;
    public bool IsBent => Damaged != whole;

    /// <summary>It has suffered itself, and does not only lean on what has.</summary>
    public bool IsDented { get; private set; }

    /// <summary>False when this hit has bent it before.</summary>
    public bool Takes(int hit) => taken.Add(hit);

    /// <summary>Only reckons, so that it may run beside the game. False when the dent does not reach it.</summary>
    public bool Bend(DentInPart dent, float most)
    {
        bool isReached = IsReached(dent, most);
        IsDented |= isReached && !dent.Leans;
        return isReached;
    }

    bool IsReached(DentInPart dent, float most)
    {
        dent = dent.After(Damaged.Bounds.Center - whole.Bounds.Center);
        // Its letters lie so close on it that a fold would swallow them.
        if (isPlate && !dent.Leans) dent = dent.Stiff(Damaged.Bounds);
        if (!isPadded && !dent.Leans) return bent.Bend(dent, dent.Reach, dent.Reach, most, LongestEdge);
        var all = new Bounds(whole.Bounds.Min - new Vector3(most + 1), whole.Bounds.Max + new Vector3(most + 1));
        return bent.Bend(dent.Leans ? dent : dent.Padded(whole.Bounds), all, all, most, float.PositiveInfinity);
    }

    /// <summary>Shows this share of what is still missing from the dent.</summary>
    public void Deform(float share)
    {
        if (Damaged == whole || !view.IsAlive()) return;
        if (share < 1) Move(bent.Before, Damaged.Vertices, share);
        else (view.Mesh, moving) = (Damaged, null);
        if (whole.Slots.Any(static slot => slot.Name == Paint)) view.Change(Paint).Wear = Scratched;
    }

    /// <summary>Takes this share of the dent back. True when less than the least is left of it.</summary>
    public bool Repair(float share, float least)
    {
        if (!view.IsAlive() || view.Mesh == whole) return true;
        if (share < 1 && Move(Damaged.Vertices, bent.Straight, share) > least) return false;
        (view.Mesh, moving) = (whole, null);
        if (view.Changes.TryGetValue(Paint, out MaterialChange? paint)) paint.Wear = null;
        return true;
    }

    /// <summary>Takes this share out of what is bent round a place.</summary>
    public void Beat(Vector3 place, float reach, float share)
    {
        if (IsBent && view.IsAlive()) Move(Damaged.Vertices, bent.Straight, share, view.Transform.PointToLocal(place), reach);
    }

    /// <summary>Returns how far the furthest corner still has to go. Beyond the reach it goes less and less of the way.</summary>
    float Move(ReadOnlySpan<MeshVertex> from, ReadOnlySpan<MeshVertex> to, float share, Vector3 near = default, float reach = float.PositiveInfinity)
    {
        if (moving == null || corners.Length != to.Length)
        {
            // A second hit adds corners behind those that are already on their way.
            MeshVertex[] begun = from.ToArray();
            if (moving != null) corners.CopyTo(begun, 0);
            (corners, moving) = (begun, Damaged.Copy());
        }
        float furthest = 0;
        for (int i = 0; i < corners.Length; i++)
        {
            float own = share * Math.Clamp(2 - Vector3.Distance(to[i].Position, near) / reach, 0, 1);
            Vector3 place = Vector3.Lerp(corners[i].Position, to[i].Position, own);
            corners[i] = to[i].MovedTo(place, Vector3.Lerp(corners[i].Normal, to[i].Normal, own));
            furthest = MathF.Max(furthest, Vector3.DistanceSquared(place, to[i].Position));
        }
        moving.Reshape(corners);
        view.Mesh = moving;
        return MathF.Sqrt(furthest);
    }
}
