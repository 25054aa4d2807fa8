/*
 * Runs single steps of a VinylEditor on the main car's saved vinyls. Each cheat hands its step to
 * Do, which finds the save, applies the step and has the car's decalsManager set up its decals
 * from that save. The editor is static and outlives a call, so one cheat goes on where the last
 * one stopped.
 */
namespace Kestrum;

/// <summary>The earlier editor, for whoever has a save from then. Buttons of the menu do its steps.</summary>
[Cheats("Older vinyls", "tune-layers")]
static class OlderVinylCheats
{
    static VinylEditor? editor;
    static CarView? edited;

    static CarView Car => GameWorld.Self.mainCarView is { } car && car.IsAlive() ? car : throw new DemoFailure("there is no car here");

    /// <summary>
    /// A refused TryAdd throws within the step, so Do never gets to InitDecals.
    /// </summary>
    public static Task AddOlderVinyl(string picture = "vinyls/logo/ferry") => Do(editor => { if (!editor.TryAdd(VinylType.Image, picture)) throw new DemoFailure("this car is full"); });
    public static Task AddOlderText(string words = "I like cats") => Do(editor => { if (!editor.TryAdd(VinylType.Text, words)) throw new DemoFailure("this car is full"); });
    public static Task NextOlderVinyl() => Do(static editor => editor.Next());
    public static Task MoveOlderVinyl(float right = 40, float down = 0) => Do(editor => editor.OnMove(new Vector2(right, down)));
    public static Task TurnOlderVinyl(int steps = 15) => Do(editor => editor.OnRotate(steps));
    public static Task SpinOlderVinyl() => Do(static editor => editor.Spin90());
    public static Task EnlargeOlderVinyl(int steps = 1) => Do(editor => editor.OnScale(steps));
    public static Task MirrorOlderVinyl() => Do(static editor => editor.FlipLeftRight());
    public static Task RaiseOlderVinyl() => Do(static editor => editor.LayerUp());
    public static Task LowerOlderVinyl() => Do(static editor => editor.LayerDown());
    public static Task RemoveOlderVinyl() => Do(static editor => editor.Remove());

    static Task Do(Action<VinylEditor> step)
    {
        CarVinylSave save = GameWorld.Self.ds.GetData<VinylsSaves>()!.GetOrAdd(Car.carId);
        // Another main car needs an editor on its own save; for the same car the old one is kept
        // with whatever state it holds.
        if (edited != Car || editor == null) (edited, editor) = (Car, new VinylEditor(save));
        step(editor);
        // Comes after the step, so that the decals are set up from the changed save.
        return Car.decalsManager.InitDecals(save);
    }
}
