namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>Of the loaded scene.</summary>
    public CarSpawner? carSpawner;

    /// <summary>Around it, where cars are built.</summary>
    public IWorkplace? workplace;

    /// <summary>The player's car in the loaded scene.</summary>
    public CarView? mainCarView { get => field.IsAlive() ? field : null; set; }
}
