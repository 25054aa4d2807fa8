/*
 * Say only picks how a line is voiced: by its recorded clips, or by a murmur that follows the
 * translated text. EveryFrame then starts the clips in turn or moves the murmur on.
 */
namespace Kestrum;

/// <summary>Speaks the lines of who is only seen in a picture. A new line silences the one before.</summary>
[Needs<SoundSource>, Needs<Murmur>]
public sealed class Narrator : Component, IEveryFrame
{
    [MainField] public AudioLocalizationsDB audioDB = null!;

    readonly Lips lips = new();
    IReadOnlyList<SoundClip> clips = [];
    int next;

    SoundSource Mouth => field ??= Object.Get<SoundSource>()!;
    Murmur Voice => field ??= Object.Get<Murmur>()!;

    /// <summary>
    /// Waiting clips count too, since Say starts none itself and Mouth is idle between two of them.
    /// </summary>
    public bool IsSpeaking => lips.IsSpeaking || next < clips.Count || Mouth.IsPlaying;

    public void Say(string speaker, string line)
    {
        Stop();
        clips = audioDB.GetTranslated(line);
        // Recordings win over the murmur; a speaker with neither stays silent.
        if (clips.Count > 0 || !audioDB.voices.TryGetValue(speaker, out MurmurVoice? voice)) return;
        Voice.voice = voice;
        lips.Pace = voice.pace;
        lips.Say(RLM.Translate(line));
    }

    public void Stop()
    {
        (clips, next) = ([], 0);
        lips.Stop();
        Voice.Stop();
    }

    public void EveryFrame(float seconds)
    {
        if (next < clips.Count && !Mouth.IsPlaying)
        {
            (Mouth.Clip, Mouth.Pitch, Mouth.Volume) = (clips[next++], 1, 1);
            Mouth.Play();
        }
        if (!lips.IsSpeaking) return;
        lips.Advance(seconds);
        // Asked again because Advance may just have ended the text.
        if (lips.IsSpeaking) Voice.Follow(lips.Text, lips.Letter);
    }
}
