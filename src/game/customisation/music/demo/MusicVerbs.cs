/*
 * Gives demo scripts their steps and checks for car music: filling the player's music folder,
 * adding tunes, wiring an amplifier by mouse and waiting for a broken window. All ties each phrase
 * to a method or a test here. Steps that last several frames are routines that yield waits, and a
 * missing car or wiring game ends them with a DemoFailure. Nothing is kept between steps.
 */
namespace Kestrum;

/// <summary>What demos can do with the stereo of a car.</summary>
[DemoVerbs]
static class MusicVerbs
{
    const float Frames = 12;

    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Do("given a folder with a bass track and a broken file", _ => MakeFolder(), EStepKind.Happens),
        new("wire it up", _ => WireUp(isRight: true)),
        new("wire it wrong", _ => WireUp(isRight: false)),
        DemoVerb.Do("given own tunes from TEXT", step => AddAll(step.Text), EStepKind.Happens),
        new("measure the music", _ => MusicMeasure.Print(Stereo)),
        DemoVerb.Expect("music", _ => Stereo is { isActive: true, source.IsPlaying: true }),
        DemoVerb.Expect("no music", _ => !Stereo.isActive),
        DemoVerb.Expect("a stereo that plays", _ => Stereo.car.State.canPlayMusic),
        new("wait for a broken window", _ => WaitForWindow()) { Patience = 60 },
    ];

    /// <summary>
    /// Looked up anew at each use. Without a car it throws, so even "no music" fails then instead
    /// of passing.
    /// </summary>
    static InteriorSound Stereo => MusicUI.CarIn(GameWorld.Self)?.Stereo.interiorSound ?? throw new DemoFailure("there is no car here");

    static void MakeFolder()
    {
        string folder = MusicFolderUI.OwnIn(GameWorld.Self);
        BassTrack.Write(Path.Combine(folder, "Forty Hertz.wav"), 30);
        // RIFF and WAVE stand at bytes 0 and 8 as in a WAV header, but plain text follows where
        // the chunks belong.
        File.WriteAllText(Path.Combine(folder, "Half a Song.wav"), "RIFF    WAVE and then somebody pulled the plug, long before the music");
    }

    static void AddAll(string folder)
    {
        foreach (string file in Directory.GetFiles(folder)) Stage.Current.Tasks.Forget(new LocalAudioLoader(GameWorld.Self).Add(file));
    }

    /// <summary>Pulls each wire with the mouse.</summary>
    static IEnumerator<Wait> WireUp(bool isRight)
    {
        MusicMatchWireGameUI game = Stage.Current.Scenes.FindFirst<MusicMatchWireGameUI>() ?? throw new DemoFailure("there is nothing to wire");
        Pointers hand = Stage.Current.Interface.Pointers;
        foreach (MusicWireGameNode from in game.Nodes.Where(node => !node.End.IsRight).ToArray())
        {
            if (!game.IsAlive() || game.Board.IsLost) break;
            // For a wrong wire, the first right terminal of another pair, which needs at least two
            // pairs.
            MusicWireGameNode to = game.Nodes.First(node => node.End.IsRight && game.Board.PairOf(node.End) == game.Board.PairOf(from.End) == isRight);
            (Vector2 start, Vector2 end) = (from.Rect.OnScreen.Center, to.Rect.OnScreen.Center);
            hand.Move(Pointers.LeftButton, start);
            yield return Wait.Frame;
            hand.Press(Pointers.LeftButton, start);
            for (int i = 1; i <= Frames; i++)
            {
                yield return Wait.Frame;
                hand.Move(Pointers.LeftButton, Vector2.Lerp(start, end, i / Frames));
            }
            hand.Release(Pointers.LeftButton, end);
            // The game takes no new wire during the 0.45 seconds of sparks after a wrong one; 0.6
            // outlasts them.
            yield return Wait.Seconds(isRight ? 0.1f : 0.6f);
        }
    }

    static IEnumerator<Wait> WaitForWindow()
    {
        while (!Stereo.car.Covered.HasBrokenPane)
        {
            if (!Stereo.isActive) throw new DemoFailure("the music is over, and all windows are whole");
            yield return Wait.Frame;
        }
    }
}
