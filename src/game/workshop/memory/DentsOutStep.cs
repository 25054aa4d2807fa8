namespace Kestrum;

/// <summary>Who is at home finds his car as he will see it everywhere from there, in "Looks" as on the next road: Benno has taken the dents out.</summary>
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
