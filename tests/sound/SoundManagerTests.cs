/*
 * Checks the SoundManager from outside: volumes of the mixer's groups, music that fades, rests and
 * changes, short sounds, and sources that are lent out and come back. A test builds a SoundStage
 * from generated tones, adds a manager with Manager and turns clips into SoundIDs with Sound. Then
 * it lets time pass, with Hear where the sound is mixed too, or with Test.Run where frames are
 * enough. What plays is found by searching the tree below the manager's object for SoundSources.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SoundManagerTests
{
    /// <summary>
    /// From 0.06 upwards the rows lie on 25 * (slider - 1): 0.06 gives -23.5, 0.7 gives -7.5 and 1
    /// gives 0. At 0.05 that would be -23.75, but there the group has to be silent at -80.
    /// </summary>
    [Theory]
    [InlineData(0.05f, -80)]
    [InlineData(0.06f, -23.5f)]
    [InlineData(0.7f, -7.5f)]
    [InlineData(1, 0)]
    public void SlidersSetTheirGroup(float slider, float decibels)
    {
        using var sound = new SoundStage();
        SoundManager manager = Manager(sound);
        manager.SetVolume(slider);
        // Music is switched off before its slider moves. The new volume must not be heard yet, but
        // has to be remembered for when it is switched on again.
        manager.SetStatusMusic(false);
        manager.SetMusicVolume(slider);

        Assert.Equal(decibels, sound.Mixer[SoundGroup.Sounds].Volume, 0.01f);
        SoundGroup[] music = [SoundGroup.Music, SoundGroup.CarMusic];
        Assert.All(music, group => Assert.Equal(-80, sound.Mixer[group].Volume));
        manager.SetStatusMusic(true);
        Assert.All(music, group => Assert.Equal(decibels, sound.Mixer[group].Volume, 0.01f));
    }

    [Fact]
    public void MusicIsHeldDownUntilTheLastOneLetsGo()
    {
        using var sound = new SoundStage();
        SoundManager manager = Manager(sound);
        // Letting go without a hold must not count. If it went to -1, two holds and one release
        // would end at 0 and the music would be back too early.
        manager.SuppressMusic(false);
        manager.SuppressMusic(true);
        manager.SuppressMusic(true);
        manager.SuppressMusic(false);
        Assert.Equal(-25, sound.Mixer[SoundGroup.Music].Volume);
        manager.SuppressMusic(false);
        Assert.Equal(0, sound.Mixer[SoundGroup.Music].Volume);
    }

    [Fact]
    public void MusicThatBeganWhileItWasOffIsThereWhenSwitchedOn()
    {
        using var sound = new SoundStage(("tune.wav", Tone.Of(441, 1)));
        SoundManager manager = Manager(sound, musicOn: false);
        manager.PlayMusic(Sound(sound, "tune", 0.8f), loop: true, transitionDuration: -1);
        Assert.Equal(0, SoundStage.Height(sound.Hear(0.2f), 0));

        manager.SetStatusMusic(true);
        SpinWait.SpinUntil(() => SoundStage.Height(sound.Hear(0.1f), 0) > 0, 60_000); // the tune is read beside the game
        sound.Hear(0.1f);
        // The tone has a height of 0.5 and the sound a volume of 0.8, which makes 0.4. The 0.1
        // seconds before are thrown away, as the tune may have set in during the block that ended
        // the wait.
        Assert.Equal(0.4f, SoundStage.Height(sound.Hear(0.2f), 0), 0.01f);
    }

    [Fact]
    public void OneTuneGivesWayToTheNext()
    {
        using var sound = new SoundStage(("low.wav", Tone.Of(100, 1)), ("high.wav", Tone.Of(1000, 1)));
        SoundManager manager = Manager(sound);
        PlayingSound music = manager.PlayMusic(Sound(sound, "low", 1), loop: true, transitionDuration: 2);
        sound.Hear(0.1f);
        // A change of 2 seconds has two halves on the same source: the old tune sinks for one
        // second, then the new one rises for one. After 0.5 seconds "low" is at 0.5, after 1.5
        // "high" is at 0.5, and after 2.5 it is at 1. Rounding to one decimal leaves room for the
        // step of a single frame.
        manager.PlayMusic(Sound(sound, "high", 1), loop: true, transitionDuration: 2);
        sound.Hear(0.5f);
        Assert.Equal(("low", 0.5f), (music.source.Clip!.Path, MathF.Round(music.source.Volume, 1)));
        sound.Hear(1);
        Assert.Equal(("high", 0.5f), (music.source.Clip!.Path, MathF.Round(music.source.Volume, 1)));
        sound.Hear(1);
        Assert.Equal(1, music.source.Volume);
    }

    [Fact]
    public void ATuneIsFollowedByARestAndAnotherOneAndPlaysOnWhereItFits()
    {
        using var sound = new SoundStage(("low.wav", Tone.Of(100, 1)), ("high.wav", Tone.Of(1000, 1)), ("fast.wav", Tone.Of(2000, 1)));
        SoundManager manager = Manager(sound);
        SoundID low = Sound(sound, "low", 1), high = Sound(sound, "high", 1), fast = Sound(sound, "fast", 1);
        KestrumMusicPlayer music = sound.Test.Add("music").Add<KestrumMusicPlayer>();
        (music.sounds, music.clipsDB) = (manager, new AudioClipsDB { defaultMusic = [low, high], assemblingMusic = [high, low], raceMusic = [fast] });
        music.SetTypeForced(EMusicType.Menu);
        SoundSource source = Playing(manager);
        SoundClip first = source.Clip!;

        sound.Hear(0.5f);
        // Both lists hold the tune that plays, so it has to go on. This is checked before another
        // frame runs, and a start from the beginning would show in Seconds.
        music.musicType = EMusicType.Assembling;
        Assert.Equal((first, true), (source.Clip, source.Seconds > 0.3f));
        // The tune lasts one second, so after 15 the source is in the rest that follows it.
        sound.Hear(15);
        Assert.False(source.IsPlaying);
        // The length of the rest is left open; the loop waits up to 60 seconds for the next tune.
        for (int i = 0; i < 60 && !source.IsPlaying; i++) sound.Hear(1);
        Assert.NotEqual(first, source.Clip);
        // The list for races lacks the tune that plays now, so here it must give way, and within a
        // second.
        music.musicType = EMusicType.Racing;
        sound.Hear(1);
        Assert.Equal("fast", source.Clip!.Path);
    }

    /// <summary>At work the melody rests until something is done; on the road others join for the last lap only.</summary>
    [Fact]
    public void SomeHandsOfATuneComeAndGo()
    {
        // The steps below add up to 85 seconds. With 120 the tune does not end in between, and the
        // same source can be asked throughout.
        using var sound = new SoundStage(("tune.wav", Tone.Of(100, 120)));
        SoundID tune = Sound(sound, "tune", 1);
        KestrumMusicPlayer music = sound.Test.Add("music").Add<KestrumMusicPlayer>();
        SoundManager manager = Manager(sound);
        (music.sounds, music.clipsDB) = (manager, new AudioClipsDB { assemblingMusic = [tune], raceMusic = [tune] });
        music.SetTypeForced(EMusicType.Assembling);
        SoundSource source = Playing(manager);

        sound.Hear(20);
        Assert.Equal(1, source.Guests);
        // At 20 seconds the guests were still in; by 70, with nothing done, they have to be out
        // until Cheer calls them back.
        sound.Hear(50);
        Assert.Equal(0, source.Guests);
        music.Cheer();
        sound.Hear(5);
        Assert.Equal(1, source.Guests);
        music.musicType = EMusicType.Racing;
        sound.Hear(5);
        Assert.Equal(0, source.Guests);
        music.isFinale = true;
        sound.Hear(5);
        Assert.Equal(1, source.Guests);
    }

    [Fact]
    public void SourcesServeAgainWhenTheirSoundHasEnded()
    {
        using var sound = new SoundStage(("click.wav", Tone.Of(441, 0.1f)));
        SoundManager manager = Manager(sound);
        SoundID click = Sound(sound, "click", 0.5f);
        Assert.Null(manager.Play(null, loop: false));

        // The set counts different sources. 400 sounds are started, but one lasts at most 0.1
        // seconds and a round takes 0.05, so few overlap and the sources have to be used again.
        var used = new HashSet<SoundSource>();
        for (int i = 0; i < 200; i++)
        {
            used.Add(manager.Play(click, loop: false, volume: 1, pitch: 1.3f)!.source);
            used.Add(manager.PlayAt(click, new Vector3(i, 0, 0))!.source);
            sound.Test.Run(1, 0.05f);
        }
        Assert.InRange(used.Count, 1, 50 + 32);
        // Earlier rounds left a pitch of 1.3 on sources, which must not stick to the next sound.
        Assert.Equal(1, manager.Play(click, loop: false)!.source.Pitch);
    }

    /// <summary>A held key moves something in every frame, and fast fingers press several keys while one sound lasts.</summary>
    [Theory]
    [InlineData(new[] { 0 }, 5, 1)]
    [InlineData(new[] { 0 }, 50, 7)]
    [InlineData(new[] { 0, 2, 4 }, 5, 3)]
    public void EachPressTicksOnceAndAHeldKeySlowly(int[] pressedIn, int frames, int heard)
    {
        // The click lasts 3 seconds, longer than the longest row, so no source is free again and
        // the sources with a clip are as many as the ticks.
        using var sound = new SoundStage(("click.wav", Tone.Of(441, 3)));
        SoundManager manager = Manager(sound);
        manager.Clips = new AudioClipsDB { click = Sound(sound, "click", 0.5f) };
        for (int i = 0; i < frames; i++)
        {
            if (pressedIn.Contains(i)) sound.Stage.Input.Report(Key.A + i, isDown: true);
            sound.Test.Run(1, 0.02f);
            manager.Tick();
            manager.Tick(); // one key may change two things
        }

        var sources = new List<SoundSource>();
        manager.Object.GetInTree(sources);
        Assert.Equal(heard, sources.Count(static source => source.Clip != null));
    }

    /// <summary>What opens by itself has a voice or a jingle of its own.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void AScreenIsHeardWhenTheHandAskedForIt(bool isWished, int heard)
    {
        using var sound = new SoundStage(("slide.wav", Tone.Of(441, 3)));
        SoundManager manager = Manager(sound);
        manager.Clips = new AudioClipsDB { btnSlide1 = Sound(sound, "slide", 0.5f) };
        sound.Test.Run(200, 0.02f);
        // The wish has to be there before the screen is. No frame runs between adding FirstFocus
        // and counting, so the sound must have begun by then.
        if (isWished) sound.Stage.Interface.Focus.Expect();
        SceneObject screen = sound.Test.Add("screen");
        screen.Add<Button>();
        screen.Add<FirstFocus>();

        var sources = new List<SoundSource>();
        manager.Object.GetInTree(sources);
        Assert.Equal(heard, sources.Count(static source => source.IsPlaying));
    }

    [Fact]
    public void TheRollUpDoorIsHeardAsLongAsItMoves()
    {
        using var sound = new SoundStage(("motor.wav", Tone.Of(441, 1)), ("stop.wav", Tone.Of(441, 1)));
        SoundManager manager = Manager(sound);
        SoundSource motor = sound.Source("motor");
        // A looping motor does not end by itself, so its silence at the end proves that the door
        // stopped it.
        motor.Loops = true;
        var door = sound.Test.Add("door").Add(new GarageDoorView { movable = sound.Test.Add("slats").Transform, motor = motor, stop = Sound(sound, "stop", 1), moveTime = 1 });
        door.SetOpen();
        door.Open(); // as it is already
        Assert.False(motor.IsPlaying);

        door.Close();
        sound.Hear(0.5f);
        Assert.True(motor.IsPlaying);
        // 0.5 + 0.6 = 1.1 seconds is just past the moveTime of 1. The motor hangs outside the
        // manager's tree, so the one source counted there is the stop sound.
        sound.Hear(0.6f);
        var sources = new List<SoundSource>();
        manager.Object.GetInTree(sources);
        Assert.Equal((false, 1), (motor.IsPlaying, sources.Count(static source => source.IsPlaying)));
    }

    [Fact]
    public void CarsAlwaysGetASourceAndNobodyGetsTheSameOne()
    {
        using var sound = new SoundStage();
        SoundManager manager = Manager(sound);
        // More than the manager may have ready: a missing source would come back as null and lower
        // the count.
        List<SoundSource?> borrowed = [.. Enumerable.Range(0, 40).Select(_ => manager.GetCar3DSource())];
        Assert.Equal(40, borrowed.Distinct().Count(source => source.IsAlive()));

        borrowed[0]!.Volume = 0.2f;
        manager.ReturnCar3dSource(borrowed[0]);
        manager.ReturnCar3dSource(borrowed[0]); // twice must not lend it to two
        manager.ReturnCar3dSource(null);
        // Had the double return put the source in twice, it would turn up twice among these 20.
        // The volume of 0.2 from before has to be gone as well.
        List<SoundSource?> again = [.. Enumerable.Range(0, 20).Select(_ => manager.GetCar3DSource())];
        Assert.Equal(20, again.Distinct().Count());
        Assert.All(again, source => Assert.Equal((1, 150), (source!.Volume, source.Far)));
    }

    [Fact]
    public void ShortSoundsOfACarDriveAlongAndComeBack()
    {
        using var sound = new SoundStage(("bang.wav", Tone.Of(441, 0.5f)));
        Manager(sound);
        SceneObject wreck = sound.Test.Add("wreck"), car = sound.Test.Add("car");
        SoundID bang = Sound(sound, "bang", 1);
        new CarSound(wreck.Add<SoundListener>(), bang).Once();
        wreck.Destroy(); // what went with it must not keep the others from coming back
        new CarSound(car.Add<SoundListener>(), bang).Once();
        sound.Hear(0.1f);
        SoundSource source = car.GetInTree<SoundSource>()!;
        // The car is moved after the sound began, and the source has to be there at once, without
        // a frame in between.
        car.Transform.Position = new Vector3(0, 0, 300);
        Assert.Equal((true, car.Transform.Position), (source.IsPlaying, source.Transform.Position));

        sound.Hear(1);
        Assert.Null(car.GetInTree<SoundSource>());
    }

    /// <summary>
    /// Single throws unless exactly one source has a clip, so a second tune beside the first would
    /// fail the test.
    /// </summary>
    static SoundSource Playing(SoundManager manager)
    {
        var sources = new List<SoundSource>();
        manager.Object.GetInTree(sources);
        return sources.Single(one => one.Clip != null);
    }

    static SoundManager Manager(SoundStage sound, bool musicOn = true) => sound.Stage.AddSounds(musicOn);

    /// <summary>
    /// Source prepares the clip and waits until it has samples or has failed. Its scene object is
    /// of no further use and goes at once; the SoundID takes just the clip and the volume. The name
    /// is given without its ending, "tune" for tune.wav.
    /// </summary>
    static SoundID Sound(SoundStage sound, string clip, float volume)
    {
        sound.Source(clip).Object.DestroyNow();
        return new SoundID { clip = sound.Stage.Content.Asset<SoundClip>(clip), volume = volume };
    }
}
