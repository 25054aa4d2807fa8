/*
 * Holds one map per place in a single asset, which MinimapUI loads by File and indexes by scene
 * type.
 */
namespace Kestrum;

/// <summary>The maps of all places that one drives in.</summary>
public sealed class MapDataDB : Asset
{
    public const string File = "config/maps";

    public MapData mapConfigCity = null!, mapConfigRaceTrack = null!, mapConfigArena = null!, mapConfigDesert = null!;

    /// <summary>
    /// Desert falls to the default arm, so an undefined value also yields mapConfigDesert instead
    /// of throwing.
    /// </summary>
    public MapData this[ERaceSceneType place] => place switch
    {
        ERaceSceneType.City => mapConfigCity,
        ERaceSceneType.RaceTrack => mapConfigRaceTrack,
        ERaceSceneType.Arena => mapConfigArena,
        _ => mapConfigDesert,
    };
}
