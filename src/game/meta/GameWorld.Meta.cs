namespace Kestrum;

/// <summary>What others see of the player.</summary>
public interface IWithFigure : IHanded<IWithFigure>
{
    static IWithFigure IHanded<IWithFigure>.ToHand => GameWorld.GetOrMake();

    /// <summary>At a wheel, with the face that he chose.</summary>
    Template seatedPlayer { get; }

    /// <summary>Who walks in the street where that would be the player himself.</summary>
    Template OtherThanPlayer(Template person);
}

public sealed partial class GameWorld : IWithFigure
{
    public Template seatedPlayer => avatarsDb.LoadDriver(Data.gpd?.avatarIndex ?? 0);
    public Template OtherThanPlayer(Template person) => avatarsDb.OtherThan(Data.gpd?.avatarIndex ?? 0, person);
    public EnergyRestoreManager energyRestore = null!;
}
