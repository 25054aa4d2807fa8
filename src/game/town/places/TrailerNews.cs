namespace Kestrum;

/// <summary>On a trailer that people talk about: it can be found, and whoever waits for that hears when somebody hitches it up.</summary>
[Needs<Quorv_TruckTrailer>]
public sealed class TrailerNews : Component
{
    [Handed] readonly GameWorld world = null!;

    Quorv_TruckTrailer trailer => Object.Get<Quorv_TruckTrailer>()!;

    protected override void OnEnabled()
    {
        MiscUtils.SafeAdd(GameWorld.GetOrMake().trailers, trailer);
        trailer.onAttached += Tell;
    }

    protected override void OnDisabled()
    {
        world.trailers.Remove(trailer);
        trailer.onAttached -= Tell;
    }

    void Tell(Quorv_TruckTrailer trailer) => world.happenings.Tell(What.TrailerAttached, trailer.NameId());
}
