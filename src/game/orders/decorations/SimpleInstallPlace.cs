namespace Kestrum;

/// <summary>Where one decoration can hang. It is seen while somebody holds one that fits.</summary>
public sealed class SimpleInstallPlace : Entity
{
    [Handed] readonly IWithMarks world = null!;

    /// <summary>In meters: whoever looks at the tree about there means it.</summary>
    const float Size = 0.8f;

    [MainField] public ESimpleAssemblePartType availableType;

    MeshView? ghost;

    public string placeId => Object.Name;

    public void ShowFor(SimpleAssemblePart part)
    {
        if (ghost == null)
        {
            MeshView look = part.Object.GetInTree<MeshView>()!;
            ghost = Object.Add(new MeshView { Mesh = look.Mesh, CastsShadow = false });
            Object.Layer = Layer.PartGhost;
            Object.Add(new BoxCollider { Size = new Vector3(Size), IsTrigger = true });
        }
        OnLookedAway();
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

    public override void OnLookedAt() => ghost?.Materials = [world.highlightConfig.HoverMaterial];
    public override void OnLookedAway() => ghost?.Materials = [world.highlightConfig.SimpleAssembleGhost];
}
