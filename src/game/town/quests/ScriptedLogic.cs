namespace Kestrum;

/// <summary>Something that plays its part in a quest and goes when that is over.</summary>
[Authored]
public struct ScriptedLogic
{
    /// <summary>Below "logic/".</summary>
    [MainField] public string logicTemplate;

    /// <summary>It comes only while this scene is there, and belongs to it.</summary>
    public string? customScene;
}
