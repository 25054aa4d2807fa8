/*
 * Each button runs one step of the earlier VinylEditor on the save of the car now in the world,
 * then hands that save to the car's DecalsManager so that the change is seen. The editor is static
 * and so lasts from one button to the next, as it alone knows which vinyl is taken up.
 */
namespace Kestrum;

/// <summary>The earlier editor, for whoever has a save from then. Buttons of the menu do its steps.</summary>
[Cheats("Older vinyls", "tune-layers")]
sealed class OlderVinylCheats(GameWorld world)
{
    static VinylEditor? editor;
    static CarView? edited;

    CarView Car => world.mainCarView ?? throw new DemoFailure("there is no car here");

    public Task AddOlderVinyl(string picture = "vinyls/logo/ferry") => Do(editor => { if (!editor.TryAdd(VinylType.Image, picture)) throw new DemoFailure("this car is full"); });
    public Task AddOlderText(string words = "I like cats") => Do(editor => { if (!editor.TryAdd(VinylType.Text, words)) throw new DemoFailure("this car is full"); });
    public Task NextOlderVinyl() => Do(static editor => editor.Next());
    public Task MoveOlderVinyl(float right = 40, float down = 0) => Do(editor => editor.OnMove(new Vector2(right, down)));
    public Task TurnOlderVinyl(int steps = 15) => Do(editor => editor.OnRotate(steps));
    public Task SpinOlderVinyl() => Do(static editor => editor.Spin90());
    public Task EnlargeOlderVinyl(int steps = 1) => Do(editor => editor.OnScale(steps));
    public Task MirrorOlderVinyl() => Do(static editor => editor.FlipLeftRight());
    public Task RaiseOlderVinyl() => Do(static editor => editor.LayerUp());
    public Task LowerOlderVinyl() => Do(static editor => editor.LayerDown());
    public Task RemoveOlderVinyl() => Do(static editor => editor.Remove());

    Task Do(Action<VinylEditor> step)
    {
        CarVinylSave save = world.ds.GetData<VinylsSaves>()!.GetOrAdd(Car.carId);
        // An editor is bound to the save it was made with, so another car gets a new one. That one
        // has nothing taken up: after a change of car MoveOlderVinyl moves nothing until a vinyl
        // is added or NextOlderVinyl takes one up.
        if (edited != Car || editor == null) (edited, editor) = (Car, new VinylEditor(save));
        step(editor);
        return Car.decalsManager.InitDecals(save);
    }
}
