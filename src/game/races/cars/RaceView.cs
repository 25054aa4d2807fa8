namespace Kestrum;

/// <summary>The grid of a race, and the cameras before and after it.</summary>
public sealed class RaceView : Component, IChecked
{
    public Template cameraAnimationStart = null!, cameraAnimationFinish = null!;
    public Transform playerSpawnPoint = null!;

    /// <summary>Of the rivals, from the back to the front.</summary>
    public List<Transform> rivalPlaces = [];

    /// <summary>How good the car is that begins at each of these places.</summary>
    public List<CarStatsAsset> stats = [];

    /// <summary>Who stands there.</summary>
    [NotAuthored] public readonly List<RaceCarAiView> aiCars = new(3);

    void IChecked.Check(Complaints complaints)
    {
        foreach (Template? flight in (Template?[])[cameraAnimationStart, cameraAnimationFinish])
            if (flight?.Root.Get<RaceCameraAnimation>() == null)
                complaints.Add(nameof(cameraAnimationStart), "a flight needs a RaceCameraAnimation");
        if (stats.Count != rivalPlaces.Count) complaints.Add(nameof(stats), $"{rivalPlaces.Count} rivals need as many cars");
    }
}
