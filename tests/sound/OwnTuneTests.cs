/*
 * Checks what becomes of tunes that SoundClip.OpenTune reads from loose files: which bytes it
 * accepts, whether they sound after a jump, what they leave in memory and how damage is borne. To
 * be heard, a clip hangs on a SoundSource in a SoundStage, which the test starts and then moves to
 * a place in seconds. Decoding goes on beside the test, so results are awaited with
 * SpinWait.SpinUntil and a time limit instead of being read at once.
 */
using System.Text;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class OwnTuneTests
{
    static readonly string mp3 = Path.Combine(Kestrum.ContentFolder.Find(), "../tests/sound/tone.mp3");

    [Fact]
    public void FilesAreToldByWhatIsInThem()
    {
        using var folder = new ContentFolder();
        byte[] tone = Tone.Of(441, 1), stream = File.ReadAllBytes(mp3);
        Assert.Equal(1, Open("tone.mp3", tone)!.Seconds, 0.01f);
        // The bytes of an mp3 under the name of a picture must open all the same, so the ending of
        // the name has no say.
        Assert.Equal(8, Open("holiday.jpg", stream)!.Seconds, 0.1f);
        Assert.Equal(0.065f, Open("click", File.ReadAllBytes(Path.Combine(Kestrum.ContentFolder.Find(), "sounds/effects/click.ogg")))!.Seconds, 0.01f);
        Assert.Null(Open("letter.mp3", Encoding.UTF8.GetBytes(new string('a', 5000))));
        // The header that Tone writes has 44 bytes, so 30 of them stop before the first sample.
        Assert.Null(Open("cut.wav", tone[..30]));
        Assert.Null(Open("empty.ogg", []));
        Assert.Null(SoundClip.OpenTune(Path.Combine(folder.Folder, "gone.mp3")));

        SoundClip? Open(string name, byte[] bytes)
        {
            folder.Write(name, bytes);
            return SoundClip.OpenTune(Path.Combine(folder.Folder, name));
        }
    }

    [Fact]
    public void ALongTuneSoundsWhereverItIsWoundToAndEndsWhenItShould()
    {
        using var sound = new SoundStage();
        var source = sound.Test.Add("radio").Add(new SoundSource { Clip = SoundClip.OpenTune(mp3), InWorld = 0 });
        sound.Mixer.HasSpeaker = true;
        source.Play();
        // The places lie forward and back in turn, so a jump to what was already passed is tried
        // too.
        foreach (float place in (float[])[0, 7, 0.4f, 5])
        {
            // The decoder works beside the game and gets the time that it needs, or a fast test would be past the end before it.
            bool isHeard = SpinWait.SpinUntil(() =>
            {
                // Set anew at every try, so that the tune is still at this place when the decoder
                // has caught up.
                source.Seconds = place;
                return SoundStage.Height(sound.Hear(0.1f), 0) > 0.1f;
            }, 30000);
            Assert.True(isHeard, $"silence from second {place} on");
        }
        // The tune lasts about 8 seconds and is not told to loop: 7.9 + 0.4 = 8.3 lies past its
        // end.
        source.Seconds = 7.9f;
        sound.Hear(0.4f);
        Assert.False(source.IsPlaying);
    }

    /// <summary>On a machine without a loudspeaker, or with the volume at nothing, cars shake all the same.</summary>
    [Fact]
    public void TheTonesOfALongTuneAreThereWhetherSomebodyHearsItOrNot()
    {
        using var sound = new SoundStage();
        var source = sound.Test.Add("radio").Add(new SoundSource { Clip = SoundClip.OpenTune(mp3), InWorld = 0 });
        var tones = new float[16];
        source.Play();

        // Hear is not called in this test, so nothing is mixed and the spectrum has to come
        // without it.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            source.Seconds = 7;
            source.ReadSpectrum(tones);
            return tones.Sum() > 0.1f;
        }, 30000));
    }

    /// <summary>However many he has, only the one that plays takes memory.</summary>
    [Fact]
    public void TunesThatWereHeardLeaveNothingBehind()
    {
        SoundClip tune = SoundClip.OpenTune(Path.Combine(Kestrum.ContentFolder.Find(), "sounds/music/tea_at_four.ogg"))!;
        WeakReference samples = Hear(tune);

        // Collecting once might come too early, so it is repeated until the samples are gone or 30
        // seconds are over.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            GC.Collect();
            return !samples.IsAlive;
        }, 30000));
        Assert.Null(tune.Samples);
    }

    // In a method of its own, or its variables would still hold them.
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    static WeakReference Hear(SoundClip tune)
    {
        tune.AddUser();
        tune.Prepare();
        Assert.True(SpinWait.SpinUntil(() => tune.Samples != null, 60000));
        // A weak reference does not keep its target alive. It has to be made before RemoveUser,
        // while the samples are still there to point at.
        var samples = new WeakReference(tune.Samples);
        tune.RemoveUser();
        return samples;
    }

    /// <summary>Such files are named and left out, or end early. Nothing of them reaches the game.</summary>
    [Fact]
    public void DamagedTunesHarmNobody()
    {
        byte[] whole = File.ReadAllBytes(mp3);
        for (int seed = 0; seed < 12; seed++)
        {
            byte[] damaged = [.. whole];
            var random = new Random(seed);
            // The damage starts in the first half and covers a third, so it stays inside the
            // array: of 12000 bytes it begins at 5999 at the latest and ends before 10000. The
            // seed makes a failure repeatable.
            random.NextBytes(damaged.AsSpan(random.Next(damaged.Length / 2), damaged.Length / 3));
            using var sound = new SoundStage(("tune", damaged));
            // Being refused is a good end for a damaged tune; one that still opens has to survive
            // the jumps below.
            if (SoundClip.OpenTune(Path.Combine(sound.Folder.Folder, "tune")) is not { } clip) continue;
            var source = sound.Test.Add("radio").Add(new SoundSource { Clip = clip, InWorld = 0 });
            source.Play();
            foreach (float place in (float[])[0, 7, 3])
            {
                // Nothing is asserted about the sound: the test passes if neither the jump nor the
                // mixing throws.
                source.Seconds = place;
                sound.Hear(0.04f);
            }
        }
    }
}
