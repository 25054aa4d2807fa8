/*
 * Bursts the glass of a mesh and puts it back. Break swaps in a copy without the glass, throws
 * pieces and crumbs, and starts a routine that clears them after ten seconds; SetFull brings back
 * the stored mesh. Both look at isBroken first, so a repeated call does nothing. Disabling the
 * component clears the pieces but leaves the pane broken.
 */
namespace Kestrum;

/// <summary>A pane that can burst. Its pieces are cut when it does, each time others, and lie about for a while.</summary>
[Needs<MeshView>]
public sealed class GlassShatter : Component
{
    const string Glass = "glass", Crumbs = "effects/glass_shards";
    const int PiecesCount = 18, CrumbsCount = 90;
    const float StepForceMult = 0.1f, SecondsUntilSwept = 10, PieceMass = 0.2f, LeastThickness = 0.008f, Loudness = 1.4f;

    readonly List<SceneObject> pieces = new(PiecesCount + 1);
    Mesh? fullObject, frame;

    /// <summary>Meters a second, straight out of the car.</summary>
    public float localForce = 1.5f;

    [NotAuthored] public bool isBroken { get; private set; }

    MeshView View => field ??= Object.Get<MeshView>()!;

    public void Break()
    {
        if (isBroken || View.Mesh is not { } mesh) return;
        isBroken = true;
        fullObject = mesh;
        View.Mesh = frame = WithoutPane(mesh);
        // An inactive object still loses its pane and counts as broken, but gets no pieces, sound
        // or routine.
        if (!Object.ActiveInTree) return;

        var pane = new Pane(mesh, Glass);
        Vector3 center = Transform.PointToWorld(pane.Center), outward = Transform.DirectionToWorld(pane.Facing);
        // The pane may face either way. A negative dot product means that it faces the car's
        // position, so the direction is turned round.
        if (Object.GetUpwards<CarView>() is { } car && Vector3.Dot(center - car.Transform.Position, outward) < 0) outward = -outward;
        // Later pieces fly faster: at a localForce of 1.5, index 0 gets 1.5 and index 17 gets 1.5
        // * 2.7 = 4.05.
        foreach ((int i, (Vector3 place, Mesh shape)) in pane.Cut(PiecesCount).Index()) Throw(place, shape, outward * (localForce * (1 + StepForceMult * i)));
        if (Stage.Content.Template(Crumbs).Spawn<Particles>() is { } crumbs)
        {
            crumbs.Transform.SetPose(center, Angles.LookAlong(outward));
            crumbs.Emit(CrumbsCount);
            pieces.Add(crumbs.Object);
        }
        SoundManager.Inst?.PlayAt(Quorv_Settings.Instance.glassClip, center, Loudness);
        StartRoutine(Sweep());
    }

    public void SetFull()
    {
        if (!isBroken) return;
        isBroken = false;
        HidePieces();
        // Whoever has bent it since then has made another one.
        if (View.Mesh == frame) View.Mesh = fullObject;
    }

    public void HidePieces()
    {
        foreach (SceneObject piece in pieces)
            if (piece.IsAlive())
                piece.Destroy();
        pieces.Clear();
    }

    protected override void OnDisabled() => HidePieces();

    IEnumerator<Wait> Sweep()
    {
        yield return Wait.Seconds(SecondsUntilSwept);
        HidePieces();
    }

    void Throw(Vector3 place, Mesh shape, Vector3 push)
    {
        var piece = new SceneObject("shard") { Layer = Layer.BrokenPart };
        piece.Transform.SetPose(Transform.PointToWorld(place), Transform.Rotation);
        var view = new MeshView { Mesh = shape };
        // A changed glass material goes along, so the shards look like the pane they came from.
        if (View.Changes.TryGetValue(Glass, out MaterialChange? tint)) view.Changes[Glass] = tint;
        piece.Add(view);
        // A flat shard has next to no depth, so each side of its box is held to a minimum.
        piece.Add(new BoxCollider { Size = Vector3.Max(shape.Bounds.Size, new Vector3(LeastThickness)) });
        var body = piece.Add(new Body { Mass = PieceMass });
        Object.Scene!.Add(piece);
        pieces.Add(piece);
        body.Velocity = push;
        body.TurningVelocity = new Vector3(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f) * 8;
    }

    /// <summary>
    /// Parts refer to slots by index, so the slots stay complete even though the glass part goes.
    /// </summary>
    static Mesh WithoutPane(Mesh mesh) =>
        new([.. mesh.Vertices], [.. mesh.Triangles], [.. mesh.Parts.Where(part => mesh.Slots[part.Slot].Name != Glass)], mesh.Slots) { Shade = mesh.Shade, ModelRadius = mesh.ModelRadius };
}
