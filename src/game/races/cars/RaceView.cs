namespace Kestrum;

/// <summary>The grid of a race, and the cameras before and after it.</summary>
public sealed class RaceView : Component, IChecked
{
    const float Long = 5.5f, Wide = 2.4f; // metres that a car needs

    public Template cameraAnimationStart = null!, cameraAnimationFinish = null!;
    public Transform playerSpawnPoint = null!;

    /// <summary>Of the rivals, from the back to the front.</summary>
    public List<Transform> rivalPlaces = [];

    /// <summary>How good the car is that begins at each of these places.</summary>
    public List<CarStatsAsset> stats = [];

    /// <summary>Who stands there.</summary>
    [NotAuthored] public readonly List<RaceCarAiView> aiCars = new(3);

    static bool HasRoom(Transform one, Transform two)
    {
        Vector3 apart = one.PointToLocal(two.Position);
        return MathF.Abs(apart.Z) > Long || MathF.Abs(apart.X) > Wide;
    }

    void IChecked.Check(Complaints complaints)
    {
        foreach (Template? flight in (Template?[])[cameraAnimationStart, cameraAnimationFinish])
            if (flight?.Root.Get<RaceCameraAnimation>() == null)
                complaints.Add(nameof(cameraAnimationStart), "a flight needs a RaceCameraAnimation");
        Transform[] grid = [playerSpawnPoint, .. rivalPlaces];
        for (int i = 0; i < grid.Length; i++)
            for (int other = 0; other < i; other++)
                if (grid[i] is { } one && grid[other] is { } two && !HasRoom(one, two))
                    complaints.Add(nameof(rivalPlaces), $"'{one.Object.Name}' and '{two.Object.Name}' stand in each other");
        if (stats.Count != rivalPlaces.Count) complaints.Add(nameof(stats), $"{rivalPlaces.Count} rivals need as many cars");
    }
}
