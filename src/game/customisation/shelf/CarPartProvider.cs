namespace Kestrum;

/// <summary>A small table with things for cars. What the player looks at in its list stands on it.</summary>
public abstract class CarPartProvider : Usable, IPartShelf
{
    [Authored] Template menu = null!;

    /// <summary>Looks at the table.</summary>
    [Authored] SceneObject closeView = null!;

    /// <summary>Where things stand, and how large the largest may be, in meters.</summary>
    [Authored] protected Transform table = null!;
    [Authored] float room = 0.34f, largestScale = 2.6f;

    /// <summary>What is higher would reach out of the picture.</summary>
    [Authored] float headroom = 0.22f;

    static readonly Vector3 inFront = new(0, 0.2f, 0.5f);

    readonly List<MeshView> views = [];

    PartSelectionMenu? screen;
    SceneObject? presented;

    public abstract string Title { get; }
    public abstract string About { get; }
    public virtual string? Sponsor => null;
    public abstract IReadOnlyList<IReadOnlyList<Ware>> Wares { get; }
    public virtual string? PlaceOf(Ware ware, PlayerController player) => null;

    /// <summary>Nobody sticks things onto a customer's car.</summary>
    public override Offer? MainNow => WorldState.WorksForCustomer ? null : main;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        if (player.assembler == null) return;
        if (!screen.IsAlive()) screen = menu.Spawn<PartSelectionMenu>()!;
        closeView.Active = true;
        screen.Show(this, player);
    }

    public void Present(Ware? ware)
    {
        if (presented.IsAlive()) presented.Destroy();
        presented = null;
        if (ware == null)
        {
            closeView.Active = false;
            return;
        }
        if (MakeModel(ware) is not { } model) return;
        presented = model;
        model.Active = true;
        model.Get<PlaceableProp>()?.TurnOffPhysics();
        model.SetParent(table.Object, keepWorldPose: false);
        Arrange(model);
        Vector2 size = SizeOf(model);
        model.Transform.LocalScale = new Vector3(MathF.Min(MathF.Min(room / size.X, headroom / size.Y), largestScale));
    }

    public abstract void Give(Ware ware, PlayerController player);

    /// <summary>What he bought here and has on no car lies on the floor before it.</summary>
    public virtual void LayOut(GlobalPlayerData owner) { }

    /// <summary>For so many things, side by side and one row above the other.</summary>
    protected Vector3 OnFloor(int number) => Transform.PointToWorld(inFront + new Vector3(0.2f * (number % 3 - 1), 0.15f * (number / 3), 0));

    /// <summary>Only to be looked at.</summary>
    protected abstract SceneObject? MakeModel(Ware ware);
    protected virtual void Arrange(SceneObject model) => model.Transform.SetLocalPose(default, Quaternion.Identity);

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        RLM.CheckText(complaints, nameof(Title), Title);
        RLM.CheckText(complaints, nameof(About), About);
    }

    protected override void OnDestroyed()
    {
        if (screen.IsAlive()) screen.Object.Destroy();
    }

    /// <summary>From edge to edge, and upwards from where it stands or hangs, in meters.</summary>
    Vector2 SizeOf(SceneObject model)
    {
        var size = new Vector2(0.02f);
        views.Clear();
        model.GetInTree(views);
        foreach (MeshView view in views)
            if (view.Mesh is { Bounds: { Size: var box, Center: var middle } })
            {
                float above = view.Transform.PointToWorld(middle).Y - model.Transform.Position.Y, half = Vector3.Dot(box, Vector3.Abs(view.Transform.DirectionToLocal(Vector3.UnitY))) / 2;
                size = Vector2.Max(size, new Vector2(MathF.Max(box.X, MathF.Max(box.Y, box.Z)), above + half));
            }
        return size;
    }
}
