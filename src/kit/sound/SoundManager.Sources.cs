/*
 * Lends sources from two queues, one for sounds without a place and one for sounds in the world.
 * Play and PlayAt take a free source, let Start set it going and note it in a list.
 * PlayingSourceCounting goes through the lists once a frame and puts back what has ended, so
 * nothing comes back by itself before BeginCheck. Who borrows with GetCar3DSource returns the
 * source himself, at once or after a delay.
 */
namespace Kestrum;

public sealed partial class SoundManager
{
    const int Car3DSourcesCount = 32, Car3DBatch = 16;
    const float Car3DFar = 150, Car3DNear = 0.1f;
    const float TickVolume = 0.5f;
    const double BetweenTicks = 0.15;

    readonly List<PlayingSound> _playingSources = new(32);
    readonly List<PlayingSound> _playingPlaces = new(32);
    readonly List<(SoundSource Source, double Until)> _lentSources = new(32);
    readonly Queue<SoundSource> _sources = new(32);
    readonly Queue<SoundSource> _carSounds3D = new(32);
    long tickedIn = -1;
    double nextTick;

    /// <summary>Null, and silence, when there is no sound to play.</summary>
    public PlayingSound? Play(SoundID? sound, bool loop) => Play(sound, loop, 1, 1);

    public PlayingSound? Play(SoundID? sound, bool loop, float volume) => Play(sound, loop, volume, 1);

    /// <summary>
    /// The volumes are multiplied: a sound of 0.8, varied by 1.1 and asked for at 0.5, plays at
    /// 0.44. An empty queue gets a new source, so the pool grows to as many as have been needed at
    /// once.
    /// </summary>
    public PlayingSound? Play(SoundID? sound, bool loop, float volume, float pitch)
    {
        if (sound == null) return null;
        SoundSource source = _sources.TryDequeue(out SoundSource? free) ? free : AddSource(groupSounds);
        return Start(new PlayingSound(source, sound.volume * sound.NextVolume() * volume, sound.NextPitch() * pitch), sound, loop, _playingSources);
    }

    /// <summary>Of what a hand writes, turns or moves: one for each press, and a soft row of them for as long as it goes on.</summary>
    public void Tick()
    {
        Clock clock = Stage.Clock;
        // One tick a frame at most, and within 0.15 real seconds only a new press gets through.
        // After a tick at 10.00 a held key waits until 10.15, but a fresh press at 10.05 sounds
        // and moves the wait to 10.20.
        if (tickedIn == clock.Frame || clock.RealSeconds < nextTick && !Stage.Input.HasNewPress) return;
        (tickedIn, nextTick) = (clock.Frame, clock.RealSeconds + BetweenTicks);
        Play(Clips?.click, loop: false, TickVolume);
    }

    /// <summary>What slides open or shut before the player because he wished it.</summary>
    public void Slide() => Play(Clips?.btnSlide1, loop: false);

    void OnScreenOpened(bool isWished)
    {
        if (isWished) Slide();
    }

    /// <summary>By keys he goes from one control to the next. While he walks or drives, the same keys mean his legs.</summary>
    void OnFocus(Control? control)
    {
        if (control != null && Stage.Interface.Focus.IsVisible && Stage.Input is { HasNewPress: true, CapturesPointer: false }) Tick();
    }

    /// <summary>Lets it sound from somewhere in the world, as far as it carries.</summary>
    public PlayingSound? PlayAt(SoundID? sound, Vector3 place, float volume = 1, float pitch = 1)
    {
        // The sound is checked first, as a source taken out for nothing would be missing from the
        // queue.
        if (sound == null || GetCar3DSource() is not { } source) return null;
        source.Transform.Position = place;
        (source.Group, source.Near, source.Far) = (groupSounds, sound.near, sound.far);
        return Start(new PlayingSound(source, sound.volume * sound.NextVolume() * volume, sound.NextPitch() * pitch), sound, loop: false, _playingPlaces);
    }

    /// <summary>A source of its own for a car or a machine. Whoever borrows it gives it back.</summary>
    public SoundSource? GetCar3DSource()
    {
        if (_carSounds3D.Count == 0) Add3DSourcesToPull(Car3DBatch);
        // A source that is no longer alive is dropped for good. If that empties the queue the
        // answer is null, and the next call makes a new batch.
        while (_carSounds3D.TryDequeue(out SoundSource? source))
            if (source.IsAlive())
                return source;
        return null;
    }

    public void ReturnCar3dSource(SoundSource? src)
    {
        // Queued twice, one source would be lent to two borrowers at once.
        if (!src.IsAlive() || _carSounds3D.Contains(src!)) return;
        src!.Stop();
        src.Clip = null;
        // A borrower may have hung it on an object of his own, and it must not stay there. SetUp3D
        // then undoes his settings and those of PlayAt.
        src.Object.SetParent(_parent.Object);
        SetUp3D(src);
        _carSounds3D.Enqueue(src);
    }

    /// <summary>
    /// It may sound on until then. The time is that of Clock.Seconds, and the first check at or
    /// after it takes the source back.
    /// </summary>
    public void ReturnCar3dSourceWithDelay(SoundSource src, float delay) => _lentSources.Add((src, Stage.Clock.Seconds + delay));

    /// <summary>Takes back the sources of what has ended, from now on.</summary>
    public void BeginCheck() => StartRoutine(PlayingSourceCounting());

    void CreateSources()
    {
        for (int i = 0; i < _startSourcesCount; i++) _sources.Enqueue(AddSource(groupSounds));
        Add3DSourcesToPull(Car3DSourcesCount);
        _playingMusic = new PlayingSound(AddSource(groupMusic), 1, 1);
    }

    SoundSource AddSource(SoundGroup group) => _parent.Object.Add(new SoundSource { Group = group, InWorld = 0 });

    void Add3DSourcesToPull(int count)
    {
        for (int i = 0; i < count; i++)
        {
            var carrier = new SceneObject(i.ToString());
            carrier.SetParent(_parent.Object, keepWorldPose: false);
            var source = carrier.Add<SoundSource>();
            SetUp3D(source);
            _carSounds3D.Enqueue(source);
        }
    }

    static void SetUp3D(SoundSource source) =>
        (source.Group, source.InWorld, source.Near, source.Far, source.FallOff, source.Doppler, source.Loops, source.PlaysAtOnce, source.Volume, source.Pitch) =
        (SoundGroup.Car, 1, Car3DNear, Car3DFar, FallOff.Logarithmic, 0, false, false, 1, 1);

    /// <summary>
    /// The list decides where the source goes afterwards: from _playingSources to _sources, from
    /// _playingPlaces to _carSounds3D. A looping sound stays listed until somebody stops it.
    /// </summary>
    static PlayingSound Start(PlayingSound playing, SoundID sound, bool loop, List<PlayingSound> among)
    {
        SoundSource source = playing.source;
        (source.Clip, source.Loops, source.Volume, source.Pitch) = (sound.NextClip(), loop, playing.basicVol, playing.basicPitch);
        source.Play();
        among.Add(playing);
        return playing;
    }

    IEnumerator<Wait> PlayingSourceCounting()
    {
        while (true)
        {
            // Backwards, because RemoveAt moves up all that follows, and going forwards would pass
            // over the next one.
            for (int i = _playingSources.Count - 1; i >= 0; i--)
                if (!_playingSources[i].source.IsPlaying)
                {
                    _sources.Enqueue(_playingSources[i].source);
                    _playingSources.RemoveAt(i);
                }
            for (int i = _playingPlaces.Count - 1; i >= 0; i--)
                if (!_playingPlaces[i].source.IsPlaying)
                {
                    ReturnCar3dSource(_playingPlaces[i].source);
                    _playingPlaces.RemoveAt(i);
                }
            for (int i = _lentSources.Count - 1; i >= 0; i--)
                if (Stage.Clock.Seconds >= _lentSources[i].Until)
                {
                    ReturnCar3dSource(_lentSources[i].Source);
                    _lentSources.RemoveAt(i);
                }
            yield return Wait.Frame;
        }
    }
}
