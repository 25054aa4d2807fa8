namespace Kestrum;

/// <summary>What the player paid for and has on no car lies where he got it.</summary>
public sealed class LooseExtrasStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        Stage.Scenes.FindFirst<NumberPlateMaker>()?.Init();
        var shelves = new List<CarPartProvider>();
        Stage.Scenes.FindAll(shelves);
        foreach (CarPartProvider shelf in shelves) shelf.LayOut(world.Data.gpd);
        return Task.CompletedTask;
    }
}
