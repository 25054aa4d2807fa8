/*
 * Plays an EngineSound built from generated tones and measures what comes out of the mixer. Engine
 * adds it with one loop for 1200 rpm and one for 4800; a test sets its speed, calls Start or
 * RunAtOnce and lets time pass with Hear. The samples hold both ears in turn, so steps of two stay
 * in one ear, and Waves counts the cycles in them.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public class EngineTests
{
    // One wave for each cycle, so that what is out of step would beat against the rest.
    static readonly (string, byte[])[] files =
        [("slow.wav", Tone.Of(10, 1)), ("fast.wav", Tone.Of(40, 0.5f)), ("start.wav", Tone.Write(1, at => 0.5f)), ("stop.wav", Tone.Write(0.3f, at => 0))];

    /// <summary>
    /// Both loops stand for rpm / 120 cycles a second: 10 cycles in 1 s at 1200, 20 in 0.5 s at
    /// 4800. At 2400 the slow one has to run at double speed and the fast one at half to meet at 20
    /// Hz.
    /// </summary>
    [Theory]
    [InlineData(1200, 10)]
    [InlineData(2400, 20)] // between both loops
    [InlineData(4800, 40)]
    public void AllLoopsRunInStepAtEverySpeed(float rpm, float expectedHertz)
    {
        using var sound = new SoundStage(files);
        EngineSound engine = Engine(sound);
        (engine.Rpm, engine.Throttle) = (rpm, 0.5f);
        engine.RunAtOnce();
        sound.Hear(1);
        float[] heard = sound.Hear(2);

        Assert.Equal(expectedHertz, Waves(heard) / 2f, 0.51f);
        // Each part is a tenth of a second for both ears, long enough for a whole wave at 10 Hz.
        // Loops out of step would swell and fade, and the ratio would leave 1.02.
        float[] heights = [.. heard.Chunk(Mixer.Rate / 10 * 2).Select(part => part.Max())];
        Assert.InRange(heights.Max() / heights.Min(), 1, 1.02f);
    }

    [Fact]
    public void TheStarterGivesWayToTheIdlingEngineWithoutAGap()
    {
        using var sound = new SoundStage(files);
        EngineSound engine = Engine(sound);
        engine.Start();
        sound.Hear(0.1f);
        float[] starting = sound.Hear(0.6f);
        sound.Hear(0.5f);
        float[] idling = sound.Hear(1);
        engine.Stop();
        sound.Hear(0.5f);

        // The starter is a steady 0.5 and crosses zero nowhere, so no wave is counted while it
        // sounds alone.
        Assert.Equal(0, Waves(starting));
        Assert.Equal(10, Waves(idling), 1f);
        Assert.Equal(0, SoundStage.Height(sound.Hear(0.2f), 0));
    }

    [Fact]
    public void TheStarterLetsGoAsSoonAsTheEngineHasCaught()
    {
        using var sound = new SoundStage(files);
        EngineSound engine = Engine(sound);
        engine.Start();
        sound.Hear(0.3f);
        engine.RunAtOnce();
        engine.Rpm = 4800;
        sound.Hear(0.3f);
        Assert.Equal(8, Waves(sound.Hear(0.2f)), 1f);
    }

    [Fact]
    public void ALoopWhoseEndsDoNotMeetDoesNotTick()
    {
        using var sound = new SoundStage([.. files.Skip(1), ("slow.wav", Tone.Write(1, at => 0.4f * MathF.Sin(20 * MathF.PI * at) + 0.05f * at))]);
        EngineSound engine = Engine(sound);
        engine.Rpm = 1200;
        engine.RunAtOnce();
        sound.Hear(0.5f);
        float[] heard = sound.Hear(2);
        float greatest = 0;
        for (int i = 2; i < heard.Length; i++) greatest = MathF.Max(greatest, MathF.Abs(heard[i] - heard[i - 2]));
        // The bound is the steepest step of the sine itself plus half. The clip ends 0.05 higher
        // than it starts, and that jump within one sample would be far over it.
        Assert.InRange(greatest, 0, 0.4f * 20 * MathF.PI / Mixer.Rate * 1.5f);
    }

    [Theory]
    [InlineData(4700, false, false, false)]
    [InlineData(4800, false, false, true)]
    [InlineData(4800, true, false, false)] // there is no other gear to call for
    [InlineData(4800, false, true, false)]
    public void AtItsLimitTheEngineCallsForTheNextGear(float rpm, bool isInLastGear, bool isReversing, bool hammers)
    {
        using var sound = new SoundStage(files);
        EngineSound engine = Engine(sound);
        (engine.Rpm, engine.MaxRpm, engine.Throttle, engine.IsInLastGear, engine.IsReversing) = (rpm, 4800, 1, isInLastGear, isReversing);
        engine.RunAtOnce();
        sound.Hear(1);
        // 1/36 s is a little longer than a wave of 40 Hz, so each part holds a crest and the
        // heights differ only if the loudness does.
        float[] heights = [.. sound.Hear(1).Chunk(Mixer.Rate / 36 * 2).Select(part => part.Max())];
        Assert.Equal(hammers, heights.Max() > 1.5f * heights.Min());
    }

    static EngineSound Engine(SoundStage sound)
    {
        SoundClip Clip(string name)
        {
            SoundClip clip = sound.Stage.Content.Asset<SoundClip>(name);
            clip.PrepareAsLoop();
            // The samples arrive in their own time, and a test that went on without them could
            // measure silence.
            SpinWait.SpinUntil(() => clip.Samples != null, 60_000);
            return clip;
        }

        EngineLoop Loop(string clip, float rpm, int cycles) =>
            new() { Rpm = rpm, Cycles = cycles, OnOutside = Clip(clip), OffOutside = Clip(clip), OnInside = Clip(clip), OffInside = Clip(clip) };

        var engine = sound.Test.Add("engine").Add<EngineSound>();
        engine.Engine = new EngineLoops
        {
            Idle = 1200, Limit = 4800, Loops = [Loop("slow", 1200, 10), Loop("fast", 4800, 20)],
            StartOutside = Clip("start"), StartInside = Clip("start"), StopOutside = Clip("stop"), StopInside = Clip("stop"),
        };
        return engine;
    }

    static int Waves(float[] heard)
    {
        int waves = 0;
        for (int i = 2; i < heard.Length; i += 2)
            if (heard[i - 2] < 0 && heard[i] >= 0)
                waves++;
        return waves;
    }
}
