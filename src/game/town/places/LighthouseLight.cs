namespace Kestrum;

/// <summary>Dark until the captain has all his lamps, and again once the boats want them back.</summary>
public sealed class LighthouseLight : Component, IEveryFrame
{
    const float UntilLit = 1.6f, WaitsForEyes = 20; // seconds, after the talk with the captain
    const float Near = 120; // metres

    /// <summary>The job with the lamps.</summary>
    public string questId = "";
    public SceneObject light = null!;
    public TownFilm film = null!;
    public SoundID? sound;

    [Handed] readonly IWithQuests quests = null!;
    [Handed] readonly IWithPlayer world = null!;

    bool? isLit;
    Routine? lighting;

    public void EveryFrame(float seconds)
    {
        if (quests.questSystem?.GetQuestSave(questId) is not { } job) return;
        bool hasLamps = job.status is EQuestStatus.ReadyToSubmit or EQuestStatus.Completed;
        if (hasLamps == isLit) return;
        bool isNews = hasLamps && isLit != null;
        isLit = hasLamps;
        lighting?.Stop();
        if (isNews) lighting = StartRoutine(LightUp());
        else light.Active = hasLamps;
    }

    protected override void OnCreated() => light.Active = false;

    /// <summary>Whoever has brought the last one sees what it was for.</summary>
    IEnumerator<Wait> LightUp()
    {
        for (float waited = 0; IsNear && !film.CanBeSeen && waited < WaitsForEyes; waited += WorldState.IsDialogue ? 0 : Stage.Clock.FrameSeconds) yield return Wait.Frame;
        if (IsNear) film.Begin();
        yield return Wait.Seconds(UntilLit);
        light.Active = true;
        if (IsNear && sound != null) SoundManager.Inst?.Play(sound, loop: false);
    }

    bool IsNear => world.player is { } player && Vector3.Distance(player.Transform.Position, Transform.Position) < Near;
}
