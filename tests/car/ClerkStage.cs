using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

static class ClerkStage
{
    /// <summary>The bare car where the workshop has it, for tests that put it together their own way.</summary>
    public static CarView AddClerk(this TestStage test)
    {
        SceneObject root = test.Stage.Scenes.Load("Clerk", additive: true).Roots[0];
        root.Transform.Position = Vector3.Zero;
        return root.GetInTree<CarView>()!;
    }
}
