namespace Kestrum;

/// <summary>Bought kits wait on it until the player has fitted them: the heavy ones on the pallet, all others on the shelf.</summary>
public sealed class GarageBodyKitsDeliveryView : Component, IEveryFrame
{
    /// <summary>A part that was left so near to its stand has never been taken off it.</summary>
    const float StillThere = 0.5f;

    /// <summary>Where the parts of a kind are put, one after the other. What finds its place taken lies on top.</summary>
    [MainField] public Dictionary<EKitCategory, List<Transform>> pedestals = [];

    readonly Dictionary<Transform, float> heights = [];
    readonly Dictionary<Transform, List<MainCarPart>> stacks = [];
    GameWorld world = null!;
    CarAssemblingContainer? container;

    /// <summary>Once everything else lies where it was left.</summary>
    public void ShowBodyKits(GameWorld world, CarAssemblingContainer container)
    {
        (this.world, this.container) = (world, container);
        heights.Clear();
        stacks.Clear();
        CarSurroundings? around = world.ds.GetOrLoad<WorkshopSaves>().cars.GetValueOrDefault(container.carId);
        foreach ((EKitCategory category, List<MainCarPart> parts) in container.bodyKits)
        {
            if (!pedestals.TryGetValue(category, out List<Transform>? stands))
            {
                Clog.LogError($"nothing stands ready for kits of the kind '{category}'");
                stands = pedestals.Values.First();
            }
            // What goes on first lies on top.
            for (int i = parts.Count - 1; i >= 0; i--)
                if (!parts[i].Flags.IsInstalled && container.TryGetCurrentCarPart(parts[i].PlaceID) == parts[i]) PutOn(stands[i % stands.Count], parts[i], isNew: around?.looseParts.ContainsKey(parts[i].PlaceID) != true);
        }
        container.OnStateUpdated += NoteFitted;
        NoteFitted();
    }

    protected override void OnDisabled() => container?.OnStateUpdated -= NoteFitted;

    void PutOn(Transform stand, MainCarPart part, bool isNew)
    {
        if (!isNew && Vector3.Distance(part.Transform.Position, stand.Position) > StillThere) return;
        Bounds bounds = BoundsOf(part).Placed(Matrix4x4.CreateFromQuaternion(stand.Rotation));
        float height = heights.GetValueOrDefault(stand);
        heights[stand] = height + bounds.Size.Y;
        Vector3 below = bounds.Center with { Y = bounds.Min.Y };
        part.WarpTo(stand.Position + Vector3.UnitY * height - below, stand.Rotation);
        // It would roll off the shelf by itself.
        part.heldPart.Kinematic();
        if (!stacks.TryGetValue(stand, out List<MainCarPart>? stack)) stacks[stand] = stack = [];
        stack.Add(part);
    }

    /// <summary>What lay on a part that somebody has taken falls.</summary>
    void IEveryFrame.EveryFrame(float seconds)
    {
        foreach (List<MainCarPart> stack in stacks.Values)
        {
            int taken = stack.FindIndex(static part => part.Flags.IsHeld || part.Flags.IsInstalled);
            if (taken < 0) continue;
            for (int i = taken + 1; i < stack.Count; i++) stack[i].heldPart.SwitchPhysicsDetached();
            stack.RemoveRange(taken, stack.Count - taken);
        }
    }

    /// <summary>With its tire.</summary>
    static Bounds BoundsOf(MainCarPart part)
    {
        Bounds all = part.Object.Get<MeshView>()!.Mesh!.Bounds;
        foreach (SceneObject child in part.Object.Children)
            if (child.Layer != Layer.Bolt && child.Get<MeshView>()?.Mesh is { } mesh)
                all = all.With(mesh.Bounds.Placed(Matrix4x4.CreateTranslation(child.Transform.LocalPosition)));
        return all;
    }

    /// <summary>Down to the last bolt, for the first time.</summary>
    void NoteFitted()
    {
        if (container is not { chosenKits: { } chosen, view.Assembler: { } assembler, carUpgradesData: { } upgrades }) return;
        foreach (List<string> kits in chosen.chosenKits.Values)
            foreach (string kit in kits)
            {
                if (!container.kitsDb.kitsShopDb.shopMeta.TryGetValue(kit, out BodyKitsItemData? item) || container.shopKitsSaves!.GetOrAdd(kit) is not { hasBeenInstalled: false } state) continue;
                if (!item.itemsIds.TrueForAll(uid => assembler.IsFullInstalledPlaceID(assembler.GetPlaceId(uid)))) continue;
                state.hasBeenInstalled = true;
                if (item.category == EKitCategory.Nitro && !upgrades.hadNitroInstalled)
                {
                    upgrades.hadNitroInstalled = true;
                    world.Data.statsData.nitroKitsInstalledOnCars++;
                }
                world.happenings.Tell(What.KitFitted, kit);
            }
    }
}

/// <summary>What was bought for the car has come.</summary>
public sealed class DeliveryStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        if (world.mainCarView?.Assembler is { } assembler) Stage.Scenes.FindFirst<GarageBodyKitsDeliveryView>()?.ShowBodyKits(world, assembler.Container);
        return Task.CompletedTask;
    }
}
