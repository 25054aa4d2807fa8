using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>A stage with ears at its middle that look ahead, and what they hear.</summary>
sealed class SoundStage : IDisposable
{
    const float Frame = 0.02f;

    readonly ContentFolder folder;
    readonly TestStage test;

    public SoundStage(params (string Path, byte[] Bytes)[] files)
    {
        folder = new ContentFolder();
        foreach ((string path, byte[] bytes) in files) folder.Write(path, bytes);
        Content content = folder.Open();
        Mixer.Register(content);
        test = new TestStage(content);
        Ears = test.Add("ears");
        Ears.Add<SoundListener>();
    }

    public ContentFolder Folder => folder;
    public TestStage Test => test;
    public Stage Stage => test.Stage;
    public Mixer Mixer => Stage.Mixer;
    public SceneObject Ears { get; }

    public SoundSource Source(string clip, Vector3 place = default)
    {
        SceneObject at = test.Add(clip);
        at.Transform.Position = place;
        var source = at.Add<SoundSource>();
        source.Clip = Stage.Content.Asset<SoundClip>(clip);
        source.Clip.Prepare();
        SpinWait.SpinUntil(() => source.Clip.Samples != null || source.Clip.Failure != null, 60_000);
        return source;
    }

    /// <summary>Left and right in turn, frame by frame as the game would run.</summary>
    public float[] Hear(float seconds)
    {
        Mixer.HasSpeaker = true;
        var heard = new float[(int)MathF.Round(seconds / Frame) * (int)(Frame * Mixer.Rate) * 2];
        int frame = (int)(Frame * Mixer.Rate) * 2;
        for (int at = 0; at < heard.Length; at += frame)
        {
            test.Run(1, Frame);
            Mixer.Mix(heard.AsSpan(at, frame));
        }
        return heard;
    }

    /// <summary>How loud one ear hears it, as the height of an even tone.</summary>
    public static float Height(ReadOnlySpan<float> heard, int ear)
    {
        double sum = 0;
        for (int i = ear; i < heard.Length; i += 2) sum += heard[i] * heard[i];
        return (float)Math.Sqrt(sum / (heard.Length / 2) * 2);
    }

    public void Dispose()
    {
        test.Dispose();
        folder.Dispose();
    }
}
