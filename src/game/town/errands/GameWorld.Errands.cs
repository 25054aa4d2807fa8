namespace Kestrum;

public sealed partial class GameWorld
{
    // What quests lead to; those that wait for it put it here.
    public readonly List<TowPlace> towPlaces = [];
    public readonly List<Quorv_TruckTrailer> trailers = [];
    public readonly List<AssembledProp> assembledProps = [];
    public readonly List<QuestRaceLauncher> raceLaunchers = [];
}
