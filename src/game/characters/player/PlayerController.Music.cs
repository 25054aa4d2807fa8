/*
 * Opens the radio's controls and follows up an installed music part: the car's total power is
 * updated, and an amplifier also opens the wiring game, whose result comes back through OnWired.
 */
namespace Kestrum;

/// <summary>The radio, and the wires of its amplifier.</summary>
public sealed partial class PlayerController
{
    const float ThrownOffBy = 0.6f;

    void AddMusicCommands() => actionsMap[ECommand.MusicControls] = CommandMusicControls;

    void CommandMusicControls()
    {
        if (car is { } view) MusicControlsUI.Open(this, view.interiorSound);
    }

    /// <summary>An amplifier wants to be wired before it plays.</summary>
    void ProcessMusicPartInstalled(MusicCarPart part)
    {
        car?.interiorSound.UpdateTotalPowerAndNotify();
        if (part.musicPartType == EMusicPartType.Amp) MusicMatchWireGameUI.Open(this, part, isRight => OnWired(part, isRight));
    }

    void OnWired(MusicCarPart amplifier, bool isRight)
    {
        // Right wiring leaves everything as it is; wrong wiring throws the amplifier off,
        // backwards, before the check for music runs.
        if (isRight || assembler == null) return;
        assembler.ThrowOff(amplifier, -rotatable.Forward * ThrownOffBy);
        assembler.CheckCanPlayMusic();
        Say("msg_wrong_wiring", 3);
    }
}
