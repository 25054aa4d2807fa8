namespace Kestrum;

/// <summary>Finds what the player should go to for the next thing that a quest wants.</summary>
public static class QuestTargets
{
    public static Transform? Find(GameWorld world, QuestObjective objective) => objective.objective switch
    {
        EObjective.DriveToPlace => world.placeMarkers.Named(objective.targetId),
        EObjective.PickupItem or EObjective.InteractWith or EObjective.Disassemble => Thing(world, objective.targetId),
        _ => null,
    };

    static Transform? Thing(GameWorld world, string id)
    {
        foreach (Entity thing in world.props)
            if (thing.IsAlive() && thing.IsRunning && (thing.entityUID == id || thing.nameId == id))
                return thing.Transform;
        return null;
    }

    static Transform? Named<T>(this List<T> things, string name) where T : Component
    {
        foreach (T thing in things)
            if (thing.IsAlive() && thing.Object.Name == name)
                return thing.Transform;
        return null;
    }
}
