/*
 * Checks how a tree takes decorations by kind and free place, how progress counts filled places,
 * and what a second tree gets back from the same SimpleAssembleData. Grow builds each tree by
 * adding places and parts and then calling Fit.
 */
namespace Kestrum.Tests;

public class DecorationTests
{
    [Fact]
    public void ATreeIsDoneWhenEveryPlaceHasWhatFitsAndRemembersIt()
    {
        var saved = new SimpleAssembleData();
        SimpleAssembler tree = Grow(saved, "left", "right", "top");

        Assert.True(tree.TryInstall("ball 1", "left"));
        Assert.False(tree.TryInstall("ball 2", "left")); // taken
        Assert.False(tree.TryInstall("ball 2", "top")); // another kind
        Assert.True(tree.TryInstall("ball 2", "right") && tree.TryInstall("lighthouse", "top"));
        Assert.Equal(1, tree.progress);

        tree.Remove("ball 1");
        // Two of three places are still filled. The f matters: 2 / 3 in integers would be 0.
        Assert.Equal(2 / 3f, tree.progress);

        // The next game has one place fewer.
        SimpleAssembler later = Grow(saved, "left", "top");
        // "ball 2" was saved on "right", which this tree lacks, so it has no place. Only
        // "lighthouse" returns, filling one place of two.
        Assert.Equal((null, "top", 0.5f), (later.PlaceOf("ball 2"), later.PlaceOf("lighthouse"), later.progress));
        Assert.True(later.TryInstall("ball 2", "left"));
    }

    static SimpleAssembler Grow(SimpleAssembleData saved, params ReadOnlySpan<string> places)
    {
        var tree = new SimpleAssembler(saved);
        foreach (string place in places) tree.AddPlace(place, place == "top" ? ESimpleAssemblePartType.XTreeTop : ESimpleAssemblePartType.XTreeBall);
        foreach (string ball in new[] { "ball 1", "ball 2" }) tree.AddPart(ball, ESimpleAssemblePartType.XTreeBall);
        tree.AddPart("lighthouse", ESimpleAssemblePartType.XTreeTop);
        tree.Fit();
        return tree;
    }
}
