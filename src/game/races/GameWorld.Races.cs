namespace Kestrum;

/// <summary>The race.</summary>
public interface IWithRace : IHanded<IWithRace>
{
    static IWithRace IHanded<IWithRace>.ToHand => GameWorld.GetOrMake();

    RaceDataContainer? race { get; }
}

public sealed partial class GameWorld : IWithRace
{
    public CareerDb careerDb { get => field ??= Read<CareerDb>(CareerDb.File); set; }

    public RaceDataContainer? race { get => raceNow as RaceDataContainer; set => raceNow = value; }

    /// <summary>They last longer than a race does.</summary>
    public readonly RivalLines rivalLines = new();

    /// <summary>On whose road, and in whose light, the next free drive begins.</summary>
    public RaceMeta? driveForNow;

    /// <summary>Where he is brought back to after the race; null for who came from the garage.</summary>
    public MetByTheRoad? metByTheRoad;

    /// <summary>Goes before what was chosen in the career; for those who build races.</summary>
    public RaceForNow? raceForNow;
}
