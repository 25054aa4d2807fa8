namespace Kestrum;

/// <summary>The way from the workshop to the races, the customers and the other cars, for whoever does not know the menu.</summary>
public sealed class BackDoor : Usable
{
    [Handed] readonly GameWorld world = null!;
    [Authored] SoundID? opens;

    public override Offer? MainNow => WorldState.WorksForCustomer ? null : main;

    /// <summary>Nothing else is to be had from that wall: whoever looks beside it means it, too.</summary>
    public override float Shyness => 1;

    /// <summary>He has finished a car, driven it and come home, and does not know yet where people wait for him.</summary>
    public static bool IsNews(GameWorld world) =>
        world.Data.gpd is { firstLaunchHappened: true, tutorialData: { firstCarAssembleCompleted: true, afterRaceTutorDialogueFinished: false } } && !FirstDrive.IsToCome(world);

    /// <summary>And not behind the house, where nobody is spoken to through a wall.</summary>
    public bool IsBefore(PlayerController player) => Vector3.Dot(player.Transform.Position - Transform.Position, Transform.Forward) > 0;

    public override void OnLookedAt() => Object.GetUpwards<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.GetUpwards<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        if (!WorldState.TryLeave()) return;
        SoundManager.Inst?.PlayAt(opens, Transform.Position);
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }
}
