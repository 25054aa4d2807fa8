/*
 * Copies the meshes of a part into an object of its own and shows that where the part gets
 * installed, dressed by what can be done there. BuildFromCarPart fills the views, colliders and
 * outline once and leaves the ghost inactive, so a ghost has to come from there. The showing
 * methods then place it, switch it on and choose outline and material; TurnOff hides it for the
 * next time.
 */
namespace Kestrum;

/// <summary>A see-through copy of a part, where the part belongs.</summary>
public sealed class CarPartGhost : Entity
{
    [Handed] readonly IWithMarks world = null!;
    readonly List<MeshView> views = [];

    /// <summary>
    /// One for each mesh copied, in the order of the views.
    /// </summary>
    public readonly List<Collider> colliders = new(2);
    public MainCarPart originalCarPart { get; private set; } = null!;
    public HighlightEffect outline { get; private set; } = null!;

    HighlightConfiguration Highlights => world.highlightConfig;

    /// <summary>Only its looks: no bolts, no parts that hang on it.</summary>
    public static CarPartGhost BuildFromCarPart(MainCarPart carPart)
    {
        var made = new SceneObject($"{carPart.Object.Name} ghost") { Layer = Layer.PartGhost, Active = false };
        var ghost = made.Add(new CarPartGhost
        {
            originalCarPart = carPart, nameId = carPart.nameId, entityUID = carPart.ID, type = carPart.type,
        });
        ghost.outline = made.Add<HighlightEffect>();
        ghost.CopyLooks(carPart.Object, made);
        (carPart.Object.Scene ?? carPart.Stage.Scenes.Active).Add(made);
        return ghost;
    }

    /// <summary>
    /// Asked for anew at each showing; nothing here follows the part while the ghost is on.
    /// </summary>
    public void UpdatePosition() => originalCarPart.heldPart.SetInstalledPositionFor(Transform);

    public void TurnOn(bool toggleOriginal) => Toggle(true, toggleOriginal);
    public void TurnOff(bool toggleOriginal) => Toggle(false, toggleOriginal);

    public void ShowPossible(bool toggleOriginal) => Show(Highlights.Possible, toggleOriginal);
    /// <summary>
    /// A part that is installed makes way for its ghost; one that is not, such as one in the hands,
    /// stays visible.
    /// </summary>
    public void ShowImpossibleToInstall() => Show(Highlights.Impossible, originalCarPart.Flags.IsInstalled);
    public void ShowAlarm() => ShowOrMarkOriginal(Highlights.Alarm);
    public void ShowImpossibleToRemove() => ShowOrMarkOriginal(Highlights.Impossible);

    /// <summary>To look at what lies behind the part: hardly there, but for the one that is worked at.</summary>
    public void ShowAsGlass(bool isWorkedAt)
    {
        UpdatePosition();
        // An open door stays open, or what hangs on it would float in the air.
        Transform.SetPose(originalCarPart.Transform.Position, originalCarPart.Transform.Rotation);
        TurnOn(toggleOriginal: false);
        if (isWorkedAt) outline.ProfileLoad(Highlights.Worked);
        outline.highlighted = isWorkedAt;
        Wear(isWorkedAt ? Highlights.WorkedMaterial : Highlights.CoverMaterial);
    }

    public void HideImpossibleOrAlarm()
    {
        TurnOff(false);
        // A hinted part keeps its outline, as the hint still needs it.
        if (!originalCarPart.Flags.IsHinted) originalCarPart.OutlineOff();
    }

    public override void OnLookedAt() => Wear(Highlights.HoverMaterial);
    public override void OnLookedAway() => Wear(Highlights.PossibleMaterial);

    /// <summary>What is in its place is marked itself.</summary>
    void ShowOrMarkOriginal(HighlightProfile profile)
    {
        if (!originalCarPart.Flags.IsInstalled)
        {
            Show(profile, false);
            return;
        }
        // The ghost may still be on from before the part was installed.
        TurnOff(false);
        originalCarPart.OutlineAs(profile);
    }

    void Show(HighlightProfile profile, bool toggleOriginal)
    {
        UpdatePosition();
        TurnOn(toggleOriginal);
        outline.ProfileLoad(profile);
        outline.highlighted = true;
        Wear(Highlights.PossibleMaterial);
    }

    void Toggle(bool on, bool toggleOriginal)
    {
        Object.Active = on;
        // The two take turns: on hides the part, off brings it back. With false the part stays as
        // it was.
        if (toggleOriginal) originalCarPart.Object.Active = !on;
    }

    void Wear(Material material)
    {
        foreach (MeshView view in views) view.Materials = [material];
    }

    void CopyLooks(SceneObject from, SceneObject to)
    {
        if (from.Get<MeshView>() is { Mesh: { } mesh })
        {
            views.Add(to.Add(new MeshView { Mesh = mesh, CastsShadow = false }));
            // As a trigger it is left out when a door looks for walls, since that search asks for
            // none.
            colliders.Add(to.Add(new MeshCollider { IsConvex = true, IsTrigger = true }));
        }
        foreach (SceneObject child in from.Children)
        {
            // Skips the whole branch, with anything below it. The part itself is never tested,
            // only its children, or nothing would be copied.
            if (child.Get<MainCarPart>() != null || child.Get<ScrewView>() != null) continue;
            // Made even for a child without a mesh: those below it keep their local poses, which
            // only fit under the same chain of parents.
            SceneObject copy = to.AddChild(child.Name);
            copy.Transform.SetLocalPose(child.Transform.LocalPosition, child.Transform.LocalRotation);
            copy.Transform.LocalScale = child.Transform.LocalScale;
            CopyLooks(child, copy);
        }
    }
}
