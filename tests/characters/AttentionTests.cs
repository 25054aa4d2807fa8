/*
 * Checks how named holders share the player's controls through Attention. The constructor puts a
 * walking input, a bolt input and Attention on one object of a test stage; the tests take and give
 * back holds by name and read what is still enabled or free.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public sealed class AttentionTests : IDisposable
{
    readonly TestStage test = new();
    readonly KeyboardMouseGameInput walking;
    readonly TouchScrewInput bolts;
    readonly Attention attention;

    public AttentionTests()
    {
        SceneObject player = test.Add("player");
        (walking, bolts, attention) = (player.Add<KeyboardMouseGameInput>(), player.Add<TouchScrewInput>(), player.Add<Attention>());
    }

    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData("work", "talk", "popup")]
    [InlineData("popup", "talk", "work")]
    [InlineData("talk", "work", "popup")]
    public void InWhateverOrderTheyLetGoEachGivesBackOnlyHisOwn(params string[] order)
    {
        // Work names bolts as the input that stays on under its own hold. Talk names none, so
        // bolts goes off as well.
        attention.Take("work", Holds.Everything, bolts);
        Assert.Equal((false, true), (walking.Enabled, bolts.Enabled));
        attention.Take("talk", Holds.Everything);
        attention.Take("popup", Holds.Mouse);
        Assert.Equal((false, false, false), (walking.Enabled, bolts.Enabled, test.Stage.Input.CapturesPointer));

        foreach (string done in order)
        {
            // Asked before each return: the mouse must stay held until the last holder is gone,
            // whichever that is.
            Assert.False(attention.IsFree(Holds.Mouse));
            attention.GiveBack(done);
        }
        Assert.True(attention.IsFree());
        Assert.Equal((true, false, true), (walking.Enabled, bolts.Enabled, test.Stage.Input.CapturesPointer));
    }

    [Fact]
    public void WhoSitsInACarLooksAboutButDoesNotWalk()
    {
        attention.Take("seat", Holds.Legs | Holds.Eyes);
        // A second Take under the same name replaces the first, so Eyes comes free without a
        // GiveBack.
        attention.Take("seat", Holds.Legs);
        Assert.Equal((true, false, true), (attention.IsFree(Holds.Eyes), attention.IsFree(Holds.Legs), walking.Enabled));
    }
}
