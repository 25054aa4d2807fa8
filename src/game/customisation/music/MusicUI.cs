namespace Kestrum;

/// <summary>Says beside the other instruments what plays, and leads to the radio. It shows whoever sits in his car, or hears it from outside.</summary>
public sealed class MusicUI : Component, IEveryFrame
{
    const float Earshot = 12;

    [Authored] SceneObject equalizerMini = null!;
    [Authored] MyButton showControlsBtn = null!;
    [Authored] Label tune = null!;

    CarMusicConfig? shown;

    protected override void OnCreated() => showControlsBtn.AddMainCallback(ShowControlsPanel);

    public void EveryFrame(float seconds)
    {
        InteriorSound? stereo = Reachable();
        if (equalizerMini.Active != (stereo != null)) equalizerMini.Active = stereo != null;
        if (stereo == null) return;
        if (stereo.config != shown)
        {
            shown = stereo.config;
            tune.Text = shown?.titleName ?? RLM.Translate("music_title");
        }
        if (Stage.Input.WasPressed(Key.U) || Stage.Input.WasPressed(Key.RightStick)) ShowControlsPanel();
    }

    public void ShowControlsPanel()
    {
        if (Reachable() is { } stereo) MusicControlsUI.Open(GameWorld.Self.player!, stereo);
    }

    static InteriorSound? Reachable()
    {
        if (GameWorld.Self.player is not { } player || !player.IsAlive() || player.car is not { } car || !car.IsAlive() || !car.State.canPlayMusic) return null;
        bool mayHandle = player.state.flags.IsInCar || car.interiorSound.isActive && Vector3.Distance(player.Transform.Position, car.Transform.Position) < Earshot;
        return mayHandle && !WorldState.IsDialogue && WorldState.GameMode != EGameMode.Racing && player.attention.IsFree(Holds.Mouse) ? car.interiorSound : null;
    }
}
