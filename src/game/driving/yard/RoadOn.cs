namespace Kestrum;

/// <summary>Where a road leads out of the map and on to another place. Nobody gets there unasked.</summary>
public sealed class RoadOn : Component, ITriggerEnter
{
    [Handed] readonly IWithScenes world = null!;

    [MainField] public LeaveQuestion question = null!;

    /// <summary>Where one drives about; without one it leads home, into the workshop.</summary>
    public string scene = "";

    public void TriggerEnter(Collider other)
    {
        if (other.IsTrigger || WorldState.IsSceneLoading || Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || other.Object.GetUpwards<Quorv_CarController>() != car) return;
        if (car.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true }) News.Tell("map_towing");
        else question.Ask(Go);
    }

    void Go()
    {
        if (scene == "") world.sceneService.LoadAssembleScene(skipLoading: false);
        else world.sceneService.LoadFreeDrive(scene);
    }
}
