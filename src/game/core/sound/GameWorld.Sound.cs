/*
 * Gives code that needs only sound a narrow, read-only view of the GameWorld, which holds the
 * sound objects and lets them be set.
 */
namespace Kestrum;

/// <summary>What is heard.</summary>
public interface IWithSounds : IHanded<IWithSounds>
{
    static IWithSounds IHanded<IWithSounds>.ToHand => GameWorld.GetOrMake();

    AudioClipsDB audioClipsDb { get; }
    SoundManager? sounds { get; }
    KestrumMusicPlayer? music { get; }
    AssemblingSoundsPlayer? asmSounds { get; }
}

public sealed partial class GameWorld : IWithSounds
{
    /// <summary>
    /// Null until somebody sets it, though its type does not say so.
    /// </summary>
    public AudioClipsDB audioClipsDb { get; set; } = null!;
    public SoundManager? sounds { get; set; }
    public KestrumMusicPlayer? music { get; set; }

    /// <summary>Of the workshop's work.</summary>
    public AssemblingSoundsPlayer? asmSounds { get; set; }
}
