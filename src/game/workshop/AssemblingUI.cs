namespace Kestrum;

/// <summary>What is on the screen while the player walks about the workshop.</summary>
public sealed class AssemblingUI : Component, ILateFrame
{
    [Authored] LookAtTip tip = null!;
    [Authored] CommandsUISetter commands = null!;

    /// <summary>What it all hangs on; whoever drives needs to see the road.</summary>
    [Authored] SceneObject middle = null!;

    /// <summary>After the player has looked and chosen.</summary>
    public override int FrameOrder => 1050;

    public void OpenSettings() => GameWorld.Self.sm!.EnterOnNewLayer<StateSettingsMenu>();

    public void Show() => Object.Active = true;
    public void Close() => Object.Active = false;

    public void LateFrame(float seconds)
    {
        if (!GameWorld.Self.player.IsAlive()) return;
        PlayerState state = GameWorld.Self.player.state;
        middle.Active = !state.flags.IsInCar || state.flags.CarFPSMode && GameWorld.Self.player.car is { State.engineRunning: false };
        tip.isCanShowTips = !GameWorld.Self.Data.gpd.disableLookAtName;
        tip.UpdateLookAt(state);
        commands.UpdateCommands(state);
    }
}
