namespace Kestrum;

/// <summary>The weather machine falls to pieces again, and its lever waits for whoever puts it together. What he has put together stays so overnight.</summary>
public sealed class Quest3Logic : QuestLogic
{
    AssembledProp? machine;

    protected override void Begin()
    {
        if (Cluster != 0 || Save is not { } save || Stage.Scenes.FindFirst<AssembledProp>(includeInactive: true) is not { } prop) return;
        prop.ResetProp();
        MiscUtils.SafeAdd(world.assembledProps, prop);
        machine = prop;
        machine.IsWanted = true;
        foreach (PropPartView part in prop.Parts)
            if (save.dealtWith.Contains(part.Object.Name))
                part.PlayInstallAnimation();
        if (prop.IsFullyAssembled()) prop.OnAssemblingComplete();
    }

    protected override void OnDestroyed()
    {
        machine?.IsWanted = false;
        base.OnDestroyed();
    }

    protected override void Watch()
    {
        if (machine == null || Save is not { } save) return;
        foreach (PropPartView part in machine.Parts)
            if (part.IsInstalled && !save.dealtWith.Contains(part.Object.Name))
                save.dealtWith.Add(part.Object.Name);
    }
}
