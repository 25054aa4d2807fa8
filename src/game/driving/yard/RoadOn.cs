namespace Kestrum;

/// <summary>Where a road leads out of the map and on to another place. Nobody gets there unasked.</summary>
public sealed class RoadOn : Component, ITriggerEnter
{
    [Handed] readonly GameWorld world = null!;

    [MainField] public LeaveQuestion question = null!;

    /// <summary>Where one drives about; without one it leads home.</summary>
    public string scene = "";

    /// <summary>In the yard, to the east and to the north in meters: there it leads home to.</summary>
    public Vector2 home;

    public void TriggerEnter(Collider other)
    {
        if (other.IsTrigger || WorldState.IsSceneLoading || Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || other.Object.GetUpwards<Quorv_CarController>() != car) return;
        if (car.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true }) News.Tell("map_towing");
        else question.Ask(Go);
    }

    void Go()
    {
        if (scene != "")
        {
            world.sceneService.LoadFreeDrive(scene);
            return;
        }
        world.comesByCar = (new Vector3(home.X, 0, home.Y), null);
        world.sceneService.LoadYard("home");
    }
}
