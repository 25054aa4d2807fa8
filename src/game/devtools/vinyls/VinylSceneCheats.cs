namespace Kestrum;

[Cheats("Vinyls", "tune-vinyl")]
sealed class VinylSceneCheats(GameWorld world)
{
    static DecalsTest? Booth => Stage.Current.Scenes.FindFirst<DecalsTest>();

    /// <summary>Puts any car into the booth, and goes there if need be.</summary>
    public async Task TryVinylsOn(ECarID car)
    {
        if (Booth == null) await new SceneCheats(world).Go("livery");
        await Booth!.ShowCar(car);
    }


    /// <summary>In degrees round the car and above it, and meters.</summary>
    public void LookAtCar(float yaw = 145, float pitch = 8, float distance = 4)
    {
        MenuCameraController view = Stage.Current.Scenes.FindFirst<DecalsUI>()?.Camera ?? world.menuCamController ?? throw new DemoFailure("no camera turns about a car here");
        view.SetTargetCoordsForced(new Vector4(yaw, pitch, distance, 0));
    }
}
