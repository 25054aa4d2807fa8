/*
 * Holds shared shader keys, a color, layer masks and place names as constants and read-only
 * statics; callers read them directly.
 */
namespace Kestrum;

/// <summary>Names and numbers that many places share.</summary>
public static class GameConstants
{
    /// <summary>Every player owns this one.</summary>
    public const ECarID DefaultCar = ECarID.Pip;

    public const string ShaderEqualizerBandsKey = "_Bands", ShaderKeySmoothness = "_Smoothness", ShaderKeyMetallic = "_Metallic";

    public static readonly Color FlickColorWhenSelectedKit = new(0.12f, 0.16f, 0.9f, 1);

    public static readonly LayerMask GroundMask = LayerMask.Floor, VinylsMask = LayerMask.Vinyl, WalkableMask = LayerMask.Walkable;
    public static readonly LayerMask LensFlareMask = new(73801);

    /// <summary>Places on a car, in lower case.</summary>
    public static readonly HashSet<string> WheelsRootIds = ["wheel fr", "wheel fl", "wheel rr", "wheel rl"];
    /// <summary>
    /// Lookups are case-sensitive under the set's default comparer: "door fl" is found and "Door
    /// FL" is not, so a name must be in lower case first.
    /// </summary>
    public static readonly HashSet<string> DoorsIds = ["door left", "door right", "door rl", "door rr", "door fl", "door fr"];

    public static readonly string[] SideIdsEndings = ["fr", "fl", "rr", "rl"], SideIdsEndingsForView = ["FR", "FL", "RR", "RL"];
}
