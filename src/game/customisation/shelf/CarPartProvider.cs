namespace Kestrum;

/// <summary>A small table with things for cars. What the player looks at in its list stands on it.</summary>
public abstract class CarPartProvider : Usable, IPartShelf
{
    [Authored] Template menu = null!;

    /// <summary>Looks at the table.</summary>
    [Authored] SceneObject closeView = null!;

    /// <summary>Where things stand, and how large the largest may be, in meters.</summary>
    [Authored] Transform table = null!;
    [Authored] float room = 0.34f, largestScale = 2.6f;

    PartSelectionMenu? screen;
    SceneObject? presented;

    public abstract string Title { get; }
    public abstract string About { get; }
    public virtual string? Sponsor => null;
    public abstract IReadOnlyList<IReadOnlyList<Ware>> Wares { get; }

    /// <summary>Nobody sticks things onto a customer's car.</summary>
    public override Offer? MainNow => WorldState.GameMode == EGameMode.RepairOrder ? null : main;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        if (player.assembler == null || !CanGive(player)) return;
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
        if (MakeModel(ware) is not { } thing) return;
        presented = thing.Object;
        thing.prop.TurnOffPhysics();
        presented.SetParent(table.Object, keepWorldPose: false);
        float size = thing.prop.colliders.OfType<BoxCollider>().Max(box => MathF.Max(box.Size.X, MathF.Max(box.Size.Y, box.Size.Z)));
        presented.Transform.LocalScale = new Vector3(MathF.Min(room / size, largestScale));
        Arrange(thing);
    }

    public void Give(Ware ware, PlayerController player)
    {
        if (Make(ware, player) is { } thing) player.PutIntoHand(thing);
        else Clog.LogError($"there is no '{ware.Id}' to be had");
    }

    protected virtual bool CanGive(PlayerController player) => true;

    /// <summary>Only to be looked at.</summary>
    protected abstract GenericHeldProp? MakeModel(Ware ware);
    protected virtual void Arrange(GenericHeldProp thing) => thing.Transform.SetLocalPose(default, Quaternion.Identity);

    /// <summary>A new one of his own.</summary>
    protected abstract GenericHeldProp? Make(Ware ware, PlayerController player);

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
}
