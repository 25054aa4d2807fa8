using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Everything of a stage that can be heard. Sources enter themselves here; a <see cref="Speaker"/> asks for blocks of
/// sound from a thread of its own. Without one nothing is heard, and every clip still ends when it should.
/// </summary>
public sealed class Mixer
{
    /// <summary>Frames a second.</summary>
    public const int Rate = 44100;
    public const int MostHeard = 64;
    internal const int BlockFrames = 512;

    static readonly SoundGroup[] placed = [SoundGroup.Sounds, SoundGroup.Car, SoundGroup.Voices], unplaced = [SoundGroup.Music, SoundGroup.CarMusic];

    const float Inaudible = 0.0005f;

    // Headphones can be unplugged: whoever does not ask for sound any longer must not hold the game up.
    const float LongestSilence = 0.5f;

    readonly Stage stage;
    readonly Lock gate = new();
    readonly List<SoundEmitter> emitters = [];
    readonly List<Voice> voices = [];
    readonly Stack<ClipVoice> spare = new();
    readonly MixerGroup[] groups = [.. Enum.GetValues<SoundGroup>().Select(_ => new MixerGroup())];
    readonly Manners manners = new();
    readonly Reverb reverb = new();
    readonly Limiter limiter = new();
    readonly float[] left = new float[BlockFrames], right = new float[BlockFrames];
    float[] ranks = new float[128];
    Vector3 lastPlace;
    double framesDue;
    float unheard;

    internal Mixer(Stage stage)
    {
        this.stage = stage;
        // After the cameras have moved.
        stage.On(Phase.Draw, _ => Update());
    }

    /// <summary>Tells content how sounds are loaded. Call it before anything is read or checked.</summary>
    public static void Register(Content content) => content.Register(SoundClip.Load, ".ogg", ".mp3", ".wav");

    public static float FromDecibels(float decibels) => MathF.Pow(10, decibels / 20);

    public MixerGroup this[SoundGroup group] => groups[(int)group];

    /// <summary>The place around the listener. Music does not sound in it.</summary>
    public Echo Echo { get; set; }

    /// <summary>Where it is heard, or null when nobody listens.</summary>
    public Vector3? Place => Ears?.Position;

    /// <summary>How many can be heard right now.</summary>
    public int Heard { get; private set; }

    /// <summary>Where it is heard from: the listener switched on last, or else the camera.</summary>
    internal Transform? Ears => Listeners.Count > 0 ? Listeners[^1].Transform : stage.Drawing.Camera?.Transform;
    internal Vector3 EarVelocity { get; private set; }
    internal List<SoundListener> Listeners { get; } = [];
    internal Spectrum Spectrum => field ??= new Spectrum();

    /// <summary>Somebody calls <see cref="Mix"/>, so time passes with the sound and not with the frames.</summary>
    internal bool HasSpeaker { get; set; }
    bool IsHeard => HasSpeaker && unheard < LongestSilence;

    /// <summary>The next moment of everything that sounds, left and right in turn. May be called from any thread.</summary>
    public void Mix(Span<float> target)
    {
        lock (gate)
        {
            unheard = 0;
            for (; target.Length > 0; target = target[Math.Min(target.Length, BlockFrames * 2)..])
                MixBlock(target[..Math.Min(target.Length, BlockFrames * 2)]);
        }
    }

    internal void Add(SoundEmitter emitter) => emitters.Add(emitter);
    internal void Remove(SoundEmitter emitter) => emitters.Remove(emitter);

    internal ClipVoice Start(SoundSource source, SoundClip clip)
    {
        if (!spare.TryPop(out ClipVoice? voice)) voice = new ClipVoice();
        voice.Start(source, clip);
        source.Aim(voice);
        lock (gate) voices.Add(voice);
        if (!HasSpeaker) return voice;
        if (source.Loops) voice.Clip.PrepareAsLoop();
        else voice.Clip.Prepare();
        return voice;
    }

    internal void Start(Voice voice)
    {
        lock (gate) voices.Add(voice);
    }

    internal void Run(EngineVoice voice, bool runs, bool isHeard)
    {
        lock (gate) voice.Run(runs, isHeard);
    }

    internal void Seek(ClipVoice voice, double seconds)
    {
        lock (gate) voice.Seconds = seconds;
    }

    void Update()
    {
        FollowEars();
        lock (gate)
        {
            foreach (SoundEmitter emitter in emitters) emitter.Aim();
            unheard += stage.Clock.RealFrameSeconds;
            if (!IsHeard) PassTime();
            RemoveFinished();
            DropQuiet();
        }
    }

    void FollowEars()
    {
        Vector3 place = Ears?.Position ?? Vector3.Zero;
        EarVelocity = SoundEmitter.VelocityOf(place - lastPlace, stage.Clock.RealFrameSeconds);
        lastPlace = place;
    }

    void PassTime()
    {
        framesDue += stage.Clock.RealFrameSeconds * (double)Rate;
        int frames = (int)framesDue;
        framesDue -= frames;
        foreach (Voice voice in voices)
            if (!voice.IsPaused)
                voice.Skip(frames);
    }

    void RemoveFinished()
    {
        for (int i = voices.Count - 1; i >= 0; i--)
        {
            Voice voice = voices[i];
            // Without a speaker nobody lets it fade.
            if (!voice.IsOver && !(voice.IsEnding && !IsHeard)) continue;
            voices[i] = voices[^1];
            voices.RemoveAt(voices.Count - 1);
            if (voice is not ClipVoice clip) continue;
            if (clip.Clip.Failure is { } failure) stage.Log.Error(failure);
            clip.Release();
            spare.Push(clip);
        }
    }

    /// <summary>The softest ones go on in silence: nobody misses them, and they come back when it gets quieter.</summary>
    void DropQuiet()
    {
        if (ranks.Length < voices.Count) ranks = new float[voices.Count * 2];
        int heard = 0;
        foreach (Voice voice in voices)
            if (!voice.IsPaused && voice.Rank > Inaudible)
                ranks[heard++] = voice.Rank;
        float least = Inaudible;
        int equals = 0;
        if (heard > MostHeard)
        {
            Array.Sort(ranks, 0, heard);
            Span<float> chosen = ranks.AsSpan(heard - MostHeard, MostHeard);
            least = chosen[0];
            equals = chosen.LastIndexOf(least) + 1; // of which there may be more than places
        }

        Heard = 0;
        foreach (Voice voice in voices)
            if (voice.IsPaused || voice.Rank <= Inaudible || voice.Rank < least || voice.Rank == least && equals-- <= 0) (voice.LeftAim, voice.RightAim) = (0, 0);
            else Heard++;
    }

    void MixBlock(Span<float> target)
    {
        int frames = target.Length / 2;
        foreach (Voice voice in voices)
            if (!voice.IsOver)
                voice.AddTo(this[voice.Group].Block, left.AsSpan(0, frames), right.AsSpan(0, frames));
        manners.Mind(groups, frames);
        target.Clear();
        foreach (SoundGroup group in placed) this[group].AddTo(target);
        reverb.Apply(target, Echo);
        foreach (SoundGroup group in unplaced) this[group].AddTo(target);
        limiter.Apply(target);
    }
}
