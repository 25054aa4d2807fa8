namespace Kestrum;

/// <summary>The weather machine falls to pieces again, and its lever waits for whoever puts it together.</summary>
public sealed class Quest3Logic : QuestLogic
{
    protected override void Begin()
    {
        if (Cluster != 0 || Stage.Scenes.FindFirst<AssembledProp>(includeInactive: true) is not { } prop) return;
        prop.ResetProp();
        MiscUtils.SafeAdd(world.assembledProps, prop);
    }
}
