using Kestrum.Platform;

namespace Kestrum.Tests;

public class MessageTests
{
    /// <summary>Whoever turns to the speaker while he reads is not sent past him.</summary>
    [Fact]
    public void TheArrowToWhoeverSpeaksFollowsTheReader()
    {
        using var test = new TestStage(GameContent.Shared);
        SceneObject screen = test.Add("screen");
        screen.Add(new Canvas());
        PlayerMessages messages = test.Stage.Content.Template("ui/messages").Spawn<PlayerMessages>(screen)!;
        Label words = messages.Object.GetInTree<Label>(includeInactive: true)!;
        string sign = "← ";
        test.Run(1);
        messages.Print(new PrintMsgArgs("Benno: Tea.", 5, PrintMsgArgs.PrintInstantTime) { sign = () => sign });
        test.Run(2);
        Assert.Equal("← Benno: Tea.", words.Text);

        sign = "";
        test.Run(2);
        Assert.Equal("Benno: Tea.", words.Text);
    }
}
