/*
 * Fills the free places of the first decorated thing in the scenes, or fails without one.
 */
namespace Kestrum;

[Cheats("Workshop", "gift")]
static class DecorationCheats
{
    public static void DecorateTree() => (Stage.Current.Scenes.FindFirst<SimpleAssembleView>() ?? throw new DemoFailure("there is nothing to decorate here")).AssembleAll();
}
