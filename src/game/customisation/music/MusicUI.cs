namespace Kestrum;

/// <summary>Says beside the other instruments what plays, and leads to the radio. Whoever sits in his car, or hears it from outside, reads that once; its key works at any time.</summary>
public sealed class MusicUI : Component, IEveryFrame
{
    const float Earshot = 12, SecondsToRead = 8;

    [Handed] readonly GameWorld world = null!;
    [Authored] SceneObject equalizerMini = null!;
    [Authored] MyButton showControlsBtn = null!;
    [Authored] Label tune = null!;

    /// <summary>They dance while something plays.</summary>
    [Authored] SceneObject levels = null!;

    /// <summary>At the wheel it is among the driver's instruments.</summary>
    [Authored] bool isForWalking;

    /// <summary>A race has a display of its own, which leaves it the middle.</summary>
    [Authored] bool isForRaces;

    /// <summary>The player's, or where nobody walks about the one that is driven.</summary>
    public static CarView? CarIn(GameWorld world) => (world.player is { IsDestroyed: false } player ? player.car : world.mainCarView) is { IsDestroyed: false } car ? car : null;

    readonly Read title = new(SecondsToRead);

    PlayerController? Player => world.player is { IsDestroyed: false } player ? player : null;

    protected override void OnCreated() => showControlsBtn.AddMainCallback(ShowControlsPanel);

    public void EveryFrame(float seconds)
    {
        InteriorSound? stereo = Reachable();
        bool isNews = title.IsNews(stereo?.config?.titleName.GetHashCode() ?? 0, stereo != null, seconds);
        bool isShown = stereo != null && !WorldState.HasSomethingToSee && (isNews && !FirstDrive.TeachesKeys(world) || Stage.Input.Device == InputDevice.Touch);
        if (equalizerMini.Active != isShown) equalizerMini.Active = isShown;
        if (stereo == null) return;
        levels.Active = stereo.config != null;
        tune.Text = stereo.config?.titleName ?? RLM.Translate("music_title");
        if (Stage.Input.WasPressed(Key.Y) || Stage.Input.IsHeld(Key.RightStick) && Stage.Input.WasPressed(Key.LeftBumper)) ShowControlsPanel();
    }

    public void ShowControlsPanel()
    {
        if (Reachable() is { } stereo) MusicControlsUI.Open(Player, stereo);
    }

    InteriorSound? Reachable()
    {
        bool isRacing = WorldState.GameMode == EGameMode.Racing;
        if (WorldState.IsDialogue || isRacing != isForRaces || CarIn(world) is not { State.canPlayMusic: true } car) return null;
        // On the grid his hands stay at the wheel.
        if (isRacing) return car.Quorv.canControl ? car.Stereo.interiorSound : null;
        if (Player is not { } player) return car.Stereo.interiorSound;
        if (isForWalking && player.state.flags.IsInCar) return null;
        bool mayHandle = player.state.flags.IsInCar || car.Stereo.interiorSound.isActive && Vector3.Distance(player.Transform.Position, car.Transform.Position) < Earshot;
        return mayHandle && player.attention.IsFree(Holds.Mouse) ? car.Stereo.interiorSound : null;
    }
}
