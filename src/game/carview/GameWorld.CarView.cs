namespace Kestrum;

/// <summary>The car that stands here.</summary>
public interface IWithCar : IHanded<IWithCar>
{
    static IWithCar IHanded<IWithCar>.ToHand => GameWorld.GetOrMake();

    CarSpawner? carSpawner { get; }
    IWorkplace? workplace { get; }
    CarView? mainCarView { get; }
    List<Fitting> fittings { get; }
}

public sealed partial class GameWorld : IWithCar
{
    /// <summary>Of the loaded scene.</summary>
    public CarSpawner? carSpawner { get; set; }

    /// <summary>Around it, where cars are built.</summary>
    public IWorkplace? workplace { get; set; }

    /// <summary>On cars and beside them.</summary>
    public List<Fitting> fittings { get; } = [];

    /// <summary>The player's car in the loaded scene.</summary>
    public CarView? mainCarView { get => field.IsAlive() ? field : null; set; }
}
