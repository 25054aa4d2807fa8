namespace Kestrum;

/// <summary>What is on the screen while the player walks about the workshop.</summary>
public sealed class AssemblingUI : Component, ILateFrame
{
    [Authored] LookAtTip tip = null!;
    [Authored] CommandsUISetter commands = null!;

    /// <summary>After the player has looked and chosen.</summary>
    public override int FrameOrder => 1050;

    public void OpenSettings() => GameWorld.Self.sm!.EnterOnNewLayer<StateSettingsMenu>();

    public void Show() => Object.Active = true;
    public void Close() => Object.Active = false;

    public void LateFrame(float seconds)
    {
        if (!GameWorld.Self.player.IsAlive()) return;
        PlayerState state = GameWorld.Self.player.state;
        tip.isCanShowTips = !GameWorld.Self.Data.gpd.disableLookAtName;
        tip.UpdateLookAt(state);
        commands.UpdateCommands(state);
    }
}
