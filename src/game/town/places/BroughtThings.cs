namespace Kestrum;

/// <summary>What somebody was brought stands at his door, one after another, until the job comes round and all of it is gone again.</summary>
public sealed class BroughtThings : Component, IEveryFrame
{
    /// <summary>They go from hand to hand first.</summary>
    const float SecondsBetweenLooks = 0.8f;

    [Handed] readonly IWithQuests world = null!;

    /// <summary>The job, and what of it counts them.</summary>
    public string questId = "";
    public int objectiveId;

    /// <summary>Of each as it is put there.</summary>
    public SoundID? sound;

    float untilLook;

    public void EveryFrame(float seconds)
    {
        if ((untilLook -= seconds) > 0) return;
        untilLook = SecondsBetweenLooks;
        Show(sound);
    }

    protected override void OnStarted() => Show(sound: null);

    void Show(SoundID? sound)
    {
        int brought = world.questSystem?.GetQuestSave(questId) switch
        {
            { status: EQuestStatus.Completed } => Object.Children.Count,
            { IsRunning: true } save => save.GetObjectiveSave(objectiveId).objNumCurrent,
            _ => 0,
        };
        for (int i = 0; i < Object.Children.Count; i++)
        {
            SceneObject thing = Object.Children[i];
            if (thing.Active == i < brought) continue;
            thing.Active = i < brought;
            if (thing.Active) SoundManager.Inst?.PlayAt(sound, thing.Transform.Position);
        }
    }
}
