/*
 * Sorts voices into groups that are mixed separately.
 */
namespace Kestrum.Platform;

/// <summary>
/// The mixer indexes its groups by value: keep them gapless from 0.
/// </summary>
public enum SoundGroup { Sounds, Music, Car, CarMusic, Voices }
