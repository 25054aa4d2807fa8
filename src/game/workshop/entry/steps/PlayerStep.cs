namespace Kestrum;

/// <summary>The player himself. He stands still until the scene is open.</summary>
public sealed class PlayerStep : SceneStep
{
    /// <summary>In degrees, down to the car and the floor: there lies what he takes first.</summary>
    const float ToFloor = 12;

    public Template playerTemplate = null!;

    /// <summary>Controls for fingers; they come only where there is a touch screen.</summary>
    public Template? touchInputTemplate;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        await Stage.Scenes.TemplateAsync(playerTemplate.Path);
        if ((await Stage.Scenes.SpawnAsync(playerTemplate))?.Get<PlayerController>() is not { } player || token.IsCancellationRequested) return;
        Transform place = world.assemblingScene!.playerSpawnPoint;
        player.SetPoint(place.Position, place.Rotation);
        player.Head.LookAhead(ToFloor);
        world.playerCamera = player.Object.Get<CombinedPlayerCamera>()!;
        TouchPlayerInput? fingers = Stage.Input.HasTouchScreen ? touchInputTemplate?.Spawn<TouchPlayerInput>() : null;
        world.pouring = new Pouring(world, player);
        player.Init(world, world.sm, world.playerCamera);
        player.attention.Fingers = fingers?.Object;
        player.attention.Take(Object, Holds.Everything);
        fingers?.Init(player);
        if (world.mainCarView?.Assembler is { } assembler) player.SetAssemblerAndCar(assembler);
    }
}
