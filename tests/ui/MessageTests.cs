/*
 * Spawns the messages screen below a bare canvas, prints to it and checks after some frames what
 * it shows. Both tests change a captured local between runs, to see a message react while others
 * are up or waiting. Each change is followed by test.Run before its check, because the screen
 * takes it up as frames pass.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public class MessageTests
{
    /// <summary>Whoever turns to the speaker while he reads is not sent past him.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheBubblePointsToWhoeverSpeaksAndFollowsTheReader(bool runsLeft)
    {
        using var test = new TestStage(GameContent.Shared);
        test.Stage.Interface.RunsLeft = runsLeft;
        SceneObject screen = test.Add("screen");
        screen.Add(new Canvas());
        PlayerMessages messages = test.Stage.Content.Template("ui/messages").Spawn<PlayerMessages>(screen)!;
        ESpeaksFrom side = ESpeaksFrom.Left;
        test.Run(1);
        // The lambda reads side anew at each call, so the assignment further down reaches a
        // message that is already printed.
        messages.Print(new PrintMsgArgs("Benno: Tea.", 5, PrintMsgArgs.PrintInstantTime) { from = () => side });
        test.Run(2);
        // Expected for both values of runsLeft: the side of the speaker is not mirrored with the
        // text.
        Assert.Equal(["tail left"], Tails());
        Assert.True(messages.Object.FindBelow("tail left")!.Get<Rect>()!.OnScreen.Max.X < messages.Place.Min.X + 2);

        side = ESpeaksFrom.Ahead;
        test.Run(2);
        Assert.Empty(Tails());

        IEnumerable<string> Tails() => messages.Object.FindBelow("tails")!.Children.Where(static tail => tail.Active).Select(static tail => tail.Name);
    }

    /// <summary>At the balancer, for instance; what his work tells him is no speech.</summary>
    [Fact]
    public void NobodyTalksOverASmallGameAndWhatWasBrokenOffIsSaidAfterwards()
    {
        using var test = new TestStage(GameContent.Shared);
        SceneObject screen = test.Add("screen");
        screen.Add(new Canvas());
        PlayerMessages messages = test.Stage.Content.Template("ui/messages").Spawn<PlayerMessages>(screen)!;
        Label words = messages.Object.GetInTree<Label>(includeInactive: true)!;
        (Func<bool> before, bool isBusy) = (PlayerMessages.MustSpeechWait, false);
        // The delegate is static, hence the copy in before; it reads the local, so setting isBusy
        // is enough to switch it.
        PlayerMessages.MustSpeechWait = () => isBusy;
        test.Run(1);
        Say("Tea.", isSpoken: true);
        Say("More tea.", isSpoken: true);
        test.Run(2);
        Assert.Equal("Tea.", words.Text);

        isBusy = true;
        Say("Too far.", isSpoken: false);
        test.Run(3);
        Assert.Equal("Too far.", words.Text);
        test.Run(20);
        // The unspoken message has run out, and the waiting speech must not take its place while
        // isBusy holds.
        Assert.Equal("", words.Text);

        isBusy = false;
        test.Run(2);
        // What was broken off comes back ahead of "More tea.", which was queued behind it.
        Assert.Equal("Tea.", words.Text);
        PlayerMessages.MustSpeechWait = before;

        void Say(string what, bool isSpoken) => messages.Print(new PrintMsgArgs(what, 1, PrintMsgArgs.PrintInstantTime) { isSpoken = isSpoken });
    }
}
