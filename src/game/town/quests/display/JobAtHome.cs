namespace Kestrum;

/// <summary>On the map of a place without jobs: the way home, and the one that waits there.</summary>
[Needs<MinimapUI>]
public sealed class JobAtHome : Component
{
    [Handed] readonly IWithSaves world = null!;
    [Authored] SceneObject note = null!;
    [Authored] Label job = null!;

    protected override void OnEnabled()
    {
        string? running = world.ds.GetOrLoad<QuestsSaves>().RunningJob;
        Transform? home = running != null ? Stage.Scenes.FindFirst<RoadOn>()?.Object.FindBelow("jobs")?.Transform : null;
        Object.Get<MinimapUI>()!.Objective = home;
        note.Active = home != null;
        if (note.Active) job.Text = $"{RLM.Translate("place_boathouse")} · {RLM.Translate(running!)}";
    }
}
