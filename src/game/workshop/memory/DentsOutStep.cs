namespace Kestrum;

/// <summary>In the garage the player sees his car as it came home. Benno is at it already: nobody drives off from there with dents.</summary>
public sealed class DentsOutStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        Dictionary<ECarID, CarSurroundings> cars = world.ds.GetOrLoad<WorkshopSaves>().cars;
        if (world.mainCarView is { } own && cars.TryGetValue(own.carId, out CarSurroundings? left)) own.Quorv.Damage?.BendAgain(left.hits);
        foreach (CarSurroundings around in cars.Values)
        {
            around.isStraightened |= around.hits.Count > 0;
            around.hits.Clear();
        }
        return Task.CompletedTask;
    }
}
