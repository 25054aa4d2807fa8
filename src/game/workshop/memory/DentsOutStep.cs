namespace Kestrum;

/// <summary>Benno is quicker than the player's way home: no car in the garage has dents, nor whoever drives off from there.</summary>
public sealed class DentsOutStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        foreach (CarSurroundings around in world.ds.GetOrLoad<WorkshopSaves>().cars.Values)
        {
            around.isStraightened |= around.hits.Count > 0;
            around.hits.Clear();
        }
        return Task.CompletedTask;
    }
}
