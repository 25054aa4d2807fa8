namespace Kestrum;

/// <summary>Where a road leads out of the map and on to another place. Nobody gets there unasked.</summary>
public sealed class RoadOn : Component, ITriggerEnter, ITriggerStay
{
    /// <summary>In seconds: whoever has said no still rolls on, and his car has more ends than one.</summary>
    const float RollsOn = 6;

    /// <summary>In meters a second.</summary>
    const float Drives = 1;

    [Handed] readonly GameWorld world = null!;

    [MainField] public LeaveQuestion question = null!;

    /// <summary>Where one drives about; without one it leads home.</summary>
    public string scene = "";

    /// <summary>To the east and to the north: whoever comes the other way has been there, or has said no.</summary>
    public Vector2 leads;

    /// <summary>In the yard, to the east and to the north in meters: there it leads home to.</summary>
    public Vector2 home;

    double asksFrom;

    public void TriggerEnter(Collider other)
    {
        if (Stage.Clock.Seconds < asksFrom || other.IsTrigger || WorldState.IsSceneLoading || Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || other.Object.GetUpwards<Quorv_CarController>() != car) return;
        if (Vector2.Dot(new Vector2(car.RB.Velocity.X, car.RB.Velocity.Z), leads) < Drives) return;
        asksFrom = Stage.Clock.Seconds + RollsOn;
        if (car.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true }) News.Tell("map_towing");
        else question.Ask(Go);
    }

    /// <summary>Whoever has stopped there may have changed his mind.</summary>
    public void TriggerStay(Collider other) => TriggerEnter(other);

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
