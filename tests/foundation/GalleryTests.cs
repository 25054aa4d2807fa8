/*
 * Makes sure that a settings screen at rest allocates no memory, once it has been spawned below a
 * canvas.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public class GalleryTests
{
    [Fact]
    public void AScreenThatStandsStillAllocatesNothing()
    {
        using var test = new TestStage(GameContent.Shared);
        test.Stage.Content.Template("ui/gallery/settings").Spawn(OnCanvas(test));
        // These frames take the allocations of building and first layout.
        test.Run(30, 1f / 60);

        Assert.Equal(0, Allocated.By(() => test.Run(60, 1f / 60)));
    }

    static SceneObject OnCanvas(TestStage test)
    {
        SceneObject root = test.Add("screen");
        root.Add<Canvas>();
        return root;
    }
}
