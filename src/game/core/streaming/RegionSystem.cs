namespace Kestrum;

/// <summary>Lets the surroundings come and go with the player.</summary>
public sealed class RegionSystem : Component, IEveryFrame
{
    GameWorld world = null!;
    public void Init(GameWorld world) => this.world = world;

    /// <summary>From now on, and once at once.</summary>
    public void Activate()
    {
        Enabled = true;
        EveryFrame(0);
    }

    /// <summary>What is there stays.</summary>
    public void Stop() => Enabled = false;

    protected override void OnCreated() => Stop();

    public void EveryFrame(float seconds)
    {
        if (world.hero == null) return;
        Vector3 at = world.hero.Transform.Position;
        // A scene that goes takes its markers along, so the last ones come first.
        for (int i = world.placeMarkers.Count - 1; i >= 0 && i < world.placeMarkers.Count; i--)
            if (world.placeMarkers[i] is var marker && marker.IsAlive())
                Watch(marker, at);
    }

    void Watch(PlaceMarker marker, Vector3 at)
    {
        bool isInside = marker.CheckInside(at);
        if (isInside == marker.playerInside) return;
        marker.SetPlayerInside(isInside);
        if (!marker.doLoadScene) return;

        if (isInside) Stage.Tasks.Forget(world.sceneInitSystem.LoadScene(world, marker.sceneName));
        else if (!IsWantedElsewhere(marker.sceneName)) Stage.Tasks.Forget(world.sceneInitSystem.UnloadScenesWithPriority(world, marker.sceneName, marker.mandatoryRemoveScenes));
    }

    bool IsWantedElsewhere(string scene) =>
        world.placeMarkers.Exists(marker => marker.IsAlive() && marker.playerInside && marker.doLoadScene && marker.sceneName.Equals(scene, StringComparison.OrdinalIgnoreCase));
}
