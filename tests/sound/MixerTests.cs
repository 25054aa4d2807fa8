/*
 * Measures what the mixer gives out for generated tones, whose known height makes loudness a
 * number to compare. A test puts sources into a SoundStage; Hear lets time pass and returns the
 * samples, both ears in turn. Where something changes, a short stretch is often heard and thrown
 * away first, so that the next one shows the settled sound.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class MixerTests
{
    /// <summary>
    /// The tone is 0.5 high, near is 1 and far 10. Linear at 5.5 leaves (10 - 5.5) / 9, a half,
    /// thus 0.25. Logarithmic at 2 leaves near / distance, 1 / 2, again 0.25, and beyond 10 it is
    /// cut to 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0.5f, FallOff.Linear, 0.5f)]      // within the near distance
    [InlineData(0, 0, 5.5f, FallOff.Linear, 0.25f)]     // half way
    [InlineData(0, 0, 2, FallOff.Logarithmic, 0.25f)]   // twice the near distance
    [InlineData(0, 0, 11, FallOff.Logarithmic, 0)]      // beyond the far distance
    public void SoundsGetSofterWithDistance(float x, float y, float z, FallOff fallOff, float expected)
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(441, 1)));
        SoundSource source = sound.Source("tone", new Vector3(x, y, z));
        (source.Near, source.Far, source.FallOff, source.Loops) = (1, 10, fallOff, true);
        source.Play();

        Assert.Equal(expected, SoundStage.Height(sound.Hear(0.2f), ear: 0), 0.01f);
    }

    /// <summary>While a place is still loading, nobody stands in it.</summary>
    [Fact]
    public void WithoutEarsOnlyWhatSoundsEverywhereIsHeard()
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(441, 2)));
        sound.Ears.Destroy();
        SoundSource far = sound.Source("tone", new Vector3(0, 0, 500));
        far.Play();
        sound.Hear(0.1f);
        Assert.Equal(0, SoundStage.Height(sound.Hear(0.1f), 0));

        // InWorld 0 takes the source out of space, so neither its 500 m nor the missing ears count
        // any more.
        far.InWorld = 0;
        sound.Hear(0.1f);
        Assert.True(SoundStage.Height(sound.Hear(0.1f), 0) > 0.1f);
    }

    [Fact]
    public void TheNearerEarHearsMoreAndTurningTheHeadSwapsThem()
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(441, 1)));
        SoundSource source = sound.Source("tone", new Vector3(1, 0, 0));
        source.Loops = true;
        source.Play();
        float[] heard = sound.Hear(0.1f);
        Assert.True(SoundStage.Height(heard, 1) > 2 * SoundStage.Height(heard, 0));

        sound.Ears.Transform.LocalAngles = new Vector3(0, 180, 0);
        sound.Hear(0.1f);
        heard = sound.Hear(0.1f);
        Assert.True(SoundStage.Height(heard, 0) > 2 * SoundStage.Height(heard, 1));

        source.InWorld = 0;
        sound.Hear(0.1f);
        heard = sound.Hear(0.1f);
        Assert.Equal(SoundStage.Height(heard, 0), SoundStage.Height(heard, 1), 0.001f);
    }

    [Fact]
    public void MusicStepsBackWhileSomebodySpeaksAndComesBackAfterwards()
    {
        using var sound = new SoundStage(("tune.wav", Tone.Of(441, 4)), ("word.wav", Tone.Of(441, 0.5f)));
        SoundSource tune = sound.Source("tune"), word = sound.Source("word");
        (tune.Group, word.Group, word.Volume) = (SoundGroup.Music, SoundGroup.Voices, 0.02f);
        tune.Play();
        float alone = SoundStage.Height(sound.Hear(0.2f), 0);
        word.Play();
        sound.Hear(0.3f);
        Assert.InRange(SoundStage.Height(sound.Hear(0.1f), 0), 0.2f * alone, 0.5f * alone);
        sound.Hear(2);
        Assert.Equal(alone, SoundStage.Height(sound.Hear(0.1f), 0), 0.01f);
    }

    [Fact]
    public void WhatWasRecordedSoundsTheSameAgain()
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(441, 1)), ("again.wav", []));
        SoundSource source = sound.Source("tone");
        // Disposing the recording finishes the file, so the clip is asked for after the block. 25
        // frames of 0.02 s make the 0.5 s expected below.
        using (new SoundRecording(sound.Stage, Path.Combine(sound.Folder.Folder, "again.wav")))
        {
            source.Play();
            sound.Test.Run(25, 0.02f);
        }
        source.Stop();
        SoundSource again = sound.Source("again");
        Assert.Equal(0.5f, again.Clip!.Seconds, 0.001f);
        again.Play();
        Assert.Equal(0.5f, SoundStage.Height(sound.Hear(0.4f), 0), 0.02f);
    }

    [Fact]
    public void GroupsAreTurnedDownAndFiltered()
    {
        using var sound = new SoundStage(("low.wav", Tone.Of(60, 1)), ("high.wav", Tone.Of(6000, 1, 0.4f)));
        MixerGroup group = sound.Mixer[SoundGroup.CarMusic];

        // -6.02 dB halves the height: 10^(-6.02 / 20) is 0.5, so 0.5 becomes 0.25.
        Assert.Equal(0.25f, Heard("low", () => group.Volume = -6.02f), 0.01f);
        // -80 dB has to be complete silence, not the 0.00005 that the formula would leave.
        Assert.Equal(0, Heard("low", () => group.Volume = -80));
        group.Volume = 0;
        // 6000 Hz lies ten times above the limit. A filter of first order would leave a tenth,
        // 0.04; at most 0.01 calls for a steeper one.
        Assert.InRange(Heard("high", () => group.LowPass = 600), 0.001f, 0.01f);
        Assert.InRange(Heard("low", () => { }), 0.48f, 0.51f);
        group.LowPass = 0;
        Assert.InRange(Heard("low", () => group.HighPass = 600), 0.001f, 0.01f);
        group.HighPass = 0;
        // 6 dB alone would double 0.4 to 0.8. The range asks for louder than before, yet held back
        // by the compressor.
        Assert.InRange(Heard("high", () => group.CompressorGain = 6), 0.41f, 0.6f);

        // Changes the group while a new source is playing and measures half a second later. The
        // setting stays on the group, so the test resets it between calls; the source is destroyed
        // and heard out so that it does not mix with the next.
        float Heard(string clip, Action change)
        {
            SoundSource source = sound.Source(clip);
            (source.Group, source.Loops, source.InWorld) = (SoundGroup.CarMusic, true, 0);
            source.Play();
            change();
            sound.Hear(0.5f);
            float height = SoundStage.Height(sound.Hear(0.2f), 0);
            source.Object.DestroyNow();
            sound.Hear(0.1f);
            return height;
        }
    }

    [Fact]
    public void APlaceAnswersForAsLongAsItsWallsDoButNotTheMusic()
    {
        using var sound = new SoundStage(("knock.wav", Tone.Of(441, 0.1f)));
        Assert.Equal(0, After("knock", SoundGroup.Sounds));
        sound.Mixer.Echo = new Echo(Seconds: 1, Level: 0.3f);
        sound.Hear(0.3f);
        Assert.Equal(0, After("knock", SoundGroup.Music));
        // The order counts, since each Hear moves time on: early covers 0.14 to 0.24 s after the
        // start, when the knock of 0.1 s is over, and late the tenth after it.
        float early = After("knock", SoundGroup.Sounds), late = SoundStage.Height(sound.Hear(0.1f), 0);
        Assert.InRange(early, 0.01f, 0.15f);
        sound.Hear(1);
        Assert.InRange(SoundStage.Height(sound.Hear(0.1f), 0), 0, early / 500);
        Assert.InRange(late, early / 10, early * 2);

        float After(string clip, SoundGroup group)
        {
            SoundSource source = sound.Source(clip);
            (source.Group, source.InWorld) = (group, 0);
            source.Play();
            sound.Hear(0.14f);
            return SoundStage.Height(sound.Hear(0.1f), 0);
        }
    }

    [Fact]
    public void NothingClicksWhenSoundsStopPauseOrMove()
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(100, 1)));
        SoundSource source = sound.Source("tone");
        source.Loops = true;
        source.Play();
        // 0.053 s is 5.3 waves of 100 Hz, so the first change falls within a wave and not where it
        // crosses zero, where a click could go unnoticed.
        List<float> heard = [.. sound.Hear(0.053f)];
        foreach (Action change in (Action[])[source.Pause, source.Resume, () => source.Transform.Position = new Vector3(3, 0, 0), () => source.Volume = 0.2f, source.Stop])
        {
            change();
            heard.AddRange(sound.Hear(0.053f));
        }

        // A sine changes by at most height × 2π × frequency / rate from one sample to the next.
        // The lower bound proves that the tone was heard at all; the upper one leaves room for
        // fades but not for a jump.
        float steepest = 0.5f * 2 * MathF.PI * 100 / Mixer.Rate, greatest = 0;
        for (int i = 2; i < heard.Count; i++) greatest = MathF.Max(greatest, MathF.Abs(heard[i] - heard[i - 2]));
        Assert.InRange(greatest, steepest * 0.9f, steepest * 1.6f);
        Assert.Equal(0, heard[^1]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // no machine without a sound device may stand still
    [InlineData(false, true)] // nor one whose headphones were unplugged
    public void ClipsEndInTime(bool hasSpeaker, bool hadSpeaker = false)
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(441, 0.5f)));
        // In the third row the mixer is told of a speaker, but nobody calls Hear for 0.6 s or
        // later; the clips must still run on in game time.
        sound.Mixer.HasSpeaker = hadSpeaker;
        sound.Test.Run(30, 0.02f);
        SoundSource once = sound.Source("tone"), fast = sound.Source("tone"), paused = sound.Source("tone"), endless = sound.Source("tone");
        (fast.Pitch, endless.Loops) = (2, true);
        foreach (SoundSource source in (SoundSource[])[once, fast, paused, endless]) source.Play();
        paused.Pause();

        Pass(0.3f);
        // Of 0.5 s, once has played 0.3, while fast, at double pitch, was over after 0.25. Set
        // back to 0.1, once reaches 0.4 and still plays, then ends within the next 0.2. Endless
        // comes to 0.8 in all, which is 0.3 into its second round.
        Assert.Equal((true, false), (once.IsPlaying, fast.IsPlaying));
        Assert.Equal(0.3f, once.Seconds, 0.03f);
        once.Seconds = 0.1f;
        Pass(0.3f);
        Assert.True(once.IsPlaying);
        paused.Resume();
        Pass(0.2f);
        Assert.Equal((false, true, true), (once.IsPlaying, paused.IsPlaying, endless.IsPlaying));
        Assert.Equal(0.3f, endless.Seconds, 0.03f);

        void Pass(float seconds)
        {
            if (hasSpeaker) sound.Hear(seconds);
            else sound.Test.Run((int)MathF.Round(seconds / 0.02f), 0.02f);
        }
    }

    [Fact]
    public void OfManySoundsTheLoudestAreHeardAndAFrameAllocatesNothing()
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(441, 1, 0.01f)));
        var sources = new List<SoundSource>();
        for (int i = 0; i < 100; i++)
        {
            SoundSource source = sound.Source("tone", new Vector3(0, 0, 1 + i * 0.1f));
            source.Loops = true;
            source.Play();
            sources.Add(source);
        }
        sound.Hear(0.1f);
        Assert.Equal(Mixer.MostHeard, sound.Mixer.Heard);

        // Both changes alter which sounds are the loudest, so the measured frames include a new
        // choice. The block is made beforehand so that it does not count.
        sources[0].Stop();
        sources[99].Transform.Position = Vector3.Zero;
        var block = new float[882 * 2];
        Assert.Equal(0, Allocated.By(() =>
        {
            for (int i = 0; i < 20; i++)
            {
                sources[i].Play();
                sound.Test.Run(1, 0.02f);
                sound.Mixer.Mix(block);
            }
        }));
        Assert.Equal(Mixer.MostHeard, sound.Mixer.Heard);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0.2f)]
    public void WhatMustStayHeardIsNotCrowdedOutByLouderSounds(bool staysHeard, float expected)
    {
        using var sound = new SoundStage(("silence.wav", Tone.Of(441, 1, 0)), ("tone.wav", Tone.Of(441, 1, 1)));
        // The silent clips play at volume 1 and the tone at 0.2, so a choice by volume drops the
        // tone although the others give nothing. If it stays, its height is 1 × 0.2.
        for (int i = 0; i < 100; i++) Play("silence", 1);
        Play("tone", 0.2f).StaysHeard = staysHeard;
        Assert.Equal(expected, SoundStage.Height(sound.Hear(0.2f).AsSpan(882 * 2), 0), 0.03f);
        Assert.Equal(Mixer.MostHeard, sound.Mixer.Heard);

        SoundSource Play(string clip, float volume)
        {
            SoundSource source = sound.Source(clip);
            (source.Loops, source.Volume) = (true, volume);
            source.Play();
            return source;
        }
    }

    [Fact]
    public void ChangedFilesAreHeardAtOnceAndBrokenOnesAreNamed()
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(441, 1)), ("broken.ogg", new byte[100]));
        SoundSource source = sound.Source("tone");
        source.Loops = true;
        source.Play();
        sound.Hear(0.1f);

        sound.Folder.Write("tone.wav", Tone.Of(441, 1, 0.1f));
        sound.Stage.Content.Reload("tone");
        // The new sound may take a while to load, so the test listens again until the height nears
        // 0.1; looping keeps the source going meanwhile.
        Assert.True(SpinWait.SpinUntil(() => MathF.Abs(SoundStage.Height(sound.Hear(0.1f), 0) - 0.1f) < 0.01f, 60_000));

        SoundSource broken = sound.Source("broken");
        broken.Play();
        sound.Hear(0.1f);
        Assert.False(broken.IsPlaying);
        Assert.Contains("broken.ogg is no sound that can be read", Assert.Single(sound.Test.Log));
    }

    [Fact]
    public void TheSpectrumShowsWhichTonesAreThere()
    {
        using var sound = new SoundStage(("tone.wav", Tone.Of(5000, 1)));
        SoundSource source = sound.Source("tone");
        source.Play();
        sound.Hear(0.3f);

        var bands = new float[128];
        source.ReadSpectrum(bands);
        // 128 bands share half the rate. At 44100 samples a second one is 172.3 Hz wide, so 5000
        // Hz falls into band 29.
        Assert.Equal((int)(5000 / (Mixer.Rate / 2f / 128)), Array.IndexOf(bands, bands.Max()));
        Assert.True(bands.Max() > 50 * bands[0]);
    }
}
