/*
 * Turns currentData into a mesh, a collider's shape and the things that stand on its faces.
 * Whoever changes the data calls Rebuild, which lets the prism builder try first and touches the
 * scene only when there is no fault. FrameOf, CoverOf and FaceAt answer from the prism and not
 * from the data, so they may lag behind data that cannot be built. Angles alone need no new mesh:
 * Turn applies them to the transform.
 */
namespace Kestrum;

/// <summary>Shows a shape that somebody made. Beside a collider it is as solid as it looks.</summary>
[Needs<MeshView>]
public sealed class CustomMeshBuilder : Component, IChecked
{
    static readonly Material paint = new();

    readonly PrismBuilder prism = new();
    /// <summary>
    /// In step with currentData.attachments: the object at an index belongs to the attachment
    /// there, and its name is the id it was spawned from.
    /// </summary>
    readonly List<SceneObject> placed = [];

    /// <summary>As the scene has turned it. The shape's own angles come on top.</summary>
    Quaternion standing = Quaternion.Identity;

    public MBData currentData = new();

    ShapeChoices Choices => Stage.Content.Asset<ShapeChoices>(ShapeChoices.File);
    MeshView View => Object.Get<MeshView>()!;

    /// <summary>Of the last shape that could be built, which may have fewer.</summary>
    public FaceFrame FrameOf(int face) => prism.Frames[Math.Clamp(face, 0, prism.Frames.Count - 1)];

    public void SetAngleX(float angle) => Turn(currentData.angles with { X = angle });
    public void SetAngleY(float angle) => Turn(currentData.angles with { Y = angle });
    public void SetAngleZ(float angle) => Turn(currentData.angles with { Z = angle });

    /// <summary>By so many degrees more.</summary>
    public void RotX(float angle) => SetAngleX((currentData.angles.X + angle) % 360);
    /// <summary>
    /// The remainder keeps the sum within one turn, so 300 and 90 more give 30. It keeps the sign
    /// as well: -300 and -90 give -30.
    /// </summary>
    public void RotY(float angle) => SetAngleY((currentData.angles.Y + angle) % 360);
    public void RotZ(float angle) => SetAngleZ((currentData.angles.Z + angle) % 360);

    /// <summary>After anything has changed. What cannot be built leaves the last shape that could.</summary>
    public EShapeFault Rebuild()
    {
        EShapeFault fault = prism.Build(currentData);
        // Leaves before the mesh, the collider or the attachments are touched.
        if (fault != EShapeFault.None) return fault;
        ShapeChoices choices = Choices;
        // A slot for each face, then one for each trim band.
        var slots = new MeshSlot[currentData.FaceCount + 2];
        // Slots are named by their number. Six corners make 8 faces and so 10 slots, of which 8
        // and 9 are the bands of top and bottom.
        for (int slot = 0; slot < slots.Length; slot++)
        {
            MBColorData look = LookOf(slot);
            // A texture that is not in the list falls back to the shared plain paint. The color
            // goes on the view's change for this slot, not on the material, which several slots
            // may share.
            slots[slot] = new MeshSlot($"{slot}", choices.textures.GetValueOrDefault(look.texture) ?? paint);
            MaterialChange change = View.Change(slots[slot].Name);
            (change.Color, change.Metal, change.Roughness) = (look.color, look.metallic, 1 - look.smoothness);
        }
        var mesh = new Mesh([.. prism.Vertices], [.. prism.Triangles], [.. prism.Parts], slots);
        View.Mesh = mesh;
        // Where there is no collider, the solid is not even asked for.
        Object.Get<MeshCollider>()?.Mesh = mesh.Solid;
        PlaceAttachments(choices);
        // The data may have been replaced as a whole, so its angles have to be applied again.
        Turn(currentData.angles);
        return EShapeFault.None;
    }

    /// <summary>The triangles of one face, a little in front of it.</summary>
    public Mesh CoverOf(int face, Material material)
    {
        const float Before = 0.004f; // meters
        MeshPart part = prism.Parts[face];
        // Each triangle gets three vertices of its own, which is why the indices below simply
        // count up. They are moved out along their normals so that the cover does not lie in the
        // same plane as the face.
        MeshVertex[] corners = [.. prism.Triangles.GetRange(part.First, part.Count).Select(corner => prism.Vertices[corner]).Select(corner => corner.MovedTo(corner.Position + corner.Normal * Before, corner.Normal))];
        return new Mesh(corners, [.. Enumerable.Range(0, corners.Length)], [new MeshPart(0, 0, corners.Length)], [new MeshSlot("cover", material)]);
    }

    /// <summary>The face that somebody points at, or -1.</summary>
    public int FaceAt(Vector3 eye, Vector3 way) => prism.FaceAt(Transform.PointToLocal(eye), Transform.DirectionToLocal(way));

    public void Check(Complaints complaints)
    {
        // Tried on a separate builder, so that a check leaves the shown prism alone.
        if (new PrismBuilder().Build(currentData) is var fault && fault != EShapeFault.None) complaints.Add(nameof(currentData), $"this shape cannot be built: {RLM.Translate($"shape_{fault}")}");
        ShapeChoices choices = complaints.Content.Asset<ShapeChoices>(ShapeChoices.File);
        // The look of the whole shape comes first, then those of faces and bands; OfType drops the
        // ones that are null.
        foreach (MBColorData look in currentData.faces.SelectMany(static face => new[] { face.look, face.ribbon?.look }).Prepend(currentData.look).OfType<MBColorData>())
            if (look.texture != "" && !choices.textures.ContainsKey(look.texture)) complaints.Add("texture", $"there is no texture '{look.texture}'{Suggest.Instead(look.texture, choices.textures.Keys)}");
        foreach (MBAttachmentData thing in currentData.attachments)
        {
            if (!choices.attachments.ContainsKey(thing.id)) complaints.Add("id", $"there is no '{thing.id}' to be put on a shape{Suggest.Instead(thing.id, choices.attachments.Keys)}");
            if (thing.faceIndex < 0 || thing.faceIndex >= currentData.FaceCount) complaints.Add("faceIndex", $"the shape has the faces 0 to {currentData.FaceCount - 1}");
        }
    }

    protected override void OnCreated()
    {
        // Has to be read before Rebuild, which turns the transform; afterwards the shape's own
        // angles would be counted twice.
        standing = Transform.LocalRotation;
        if (Rebuild() is var fault && fault != EShapeFault.None) Clog.LogError($"'{Object.Path}' cannot be built: {fault}");
    }

    void Turn(Vector3 angles)
    {
        currentData.angles = angles;
        // Worked out from the standing rotation each time, so that repeated calls do not add up.
        Transform.LocalRotation = standing * Angles.ToRotation(angles);
    }

    MBColorData LookOf(int slot)
    {
        // Band slots count on from the faces: with 8 faces, slot 9 is the band of face 1, the
        // bottom. The face list may be shorter than the shape, and a missing entry takes the look
        // of the whole.
        bool isTrim = slot >= currentData.FaceCount;
        MBFace? face = currentData.faces.ElementAtOrDefault(isTrim ? slot - currentData.FaceCount : slot);
        return (isTrim ? face?.ribbon?.look : face?.look) ?? currentData.look;
    }

    void PlaceAttachments(ShapeChoices choices)
    {
        for (int i = 0; i < currentData.attachments.Count; i++)
        {
            MBAttachmentData data = currentData.attachments[i];
            // Objects are kept as long as their ids match. From the first that differs, the rest
            // go and are spawned anew: when a, b, c becomes b, c, all three are removed.
            // Afterwards the count equals i, which leads into the spawning below.
            if (i < placed.Count && placed[i].Name != data.id) RemoveFrom(i);
            if (i == placed.Count)
            {
                // An id without a template ends the placing. The list holds exactly i objects
                // then, so the indices still agree.
                if (!choices.attachments.TryGetValue(data.id, out Template? template)) return;
                placed.Add(template.Spawn(Object));
                placed[i].Name = data.id;
            }
            FaceFrame face = FrameOf(data.faceIndex);
            Transform thing = placed[i].Transform;
            Vector3 up = Vector3.Transform(face.Up, Quaternion.CreateFromAxisAngle(face.Normal, data.turn * (MathF.PI / 180)));
            // The offset runs along the face's own axes and is not affected by the turn, which
            // goes into the rotation only.
            thing.LocalPosition = face.Middle + face.Right * data.localPosition.X + face.Up * data.localPosition.Y + face.Normal * data.localPosition.Z;
            // It stands on top, and on a wall it hangs and looks out.
            thing.LocalRotation = MBData.IsWall(data.faceIndex) ? Turned(up, face.Normal) : Turned(face.Normal, up);
            thing.LocalScale = new Vector3(data.size);
        }
        RemoveFrom(currentData.attachments.Count);
    }

    /// <summary>
    /// The rows of the matrix are where the local x, y and z axes end up. Both arguments must be
    /// unit vectors at right angles, or the matrix is no pure rotation. Up (0, 1, 0) and ahead (0,
    /// 0, 1) give right (1, 0, 0), which is no turn at all.
    /// </summary>
    static Quaternion Turned(Vector3 up, Vector3 ahead)
    {
        Vector3 right = Vector3.Cross(up, ahead);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, ahead.X, ahead.Y, ahead.Z, 0, 0, 0, 0, 1));
    }

    void RemoveFrom(int first)
    {
        // Backwards, so that removing one does not shift those still to come.
        for (int i = placed.Count - 1; i >= first; i--)
        {
            placed[i].Destroy();
            placed.RemoveAt(i);
        }
    }
}
