namespace Kestrum;

/// <summary>The radio, and the wires of its amplifier.</summary>
public sealed partial class PlayerController
{
    const float ThrownOffBy = 0.6f;

    void AddMusicCommands() => actionsMap[ECommand.MusicControls] = CommandMusicControls;

    void CommandMusicControls()
    {
        if (car is { } view) MusicControlsUI.Open(this, view.Stereo.interiorSound);
    }

    /// <summary>An amplifier wants to be wired before it plays, and speakers may sit where he likes.</summary>
    internal void ProcessMusicPartInstalled(MusicCarPart part)
    {
        car?.Stereo.interiorSound.UpdateTotalPowerAndNotify();
        switch (part.musicPartType)
        {
            case EMusicPartType.Amp: MusicMatchWireGameUI.Open(this, part.ID, isRight => OnWired(part, isRight)); break;
            case EMusicPartType.Main: world.partMovementMenu?.ShowCarPartPlacementUI(part, EMovePartMode.Speaker, OnSpeakerMoved); break;
            case EMusicPartType.DoorDynamic: world.partMovementMenu?.ShowCarPartPlacementUI(part, EMovePartMode.DoorDynamic, OnSpeakerMoved); break;
        }
    }

    /// <summary>The amplifier hangs on the speaker, and the lid may rest on it.</summary>
    void OnSpeakerMoved()
    {
        assembler?.Music.TryUpdateMusicAmpSocket();
        car?.Doors.UpdateTrunkLimitAngle();
    }

    void OnWired(MusicCarPart amplifier, bool isRight)
    {
        if (isRight || assembler == null) return;
        assembler.Breakage.ThrowOff(amplifier, -rotatable.Forward * ThrownOffBy);
        assembler.Readiness.CheckCanPlayMusic();
        PlayerMessages.Say("msg_wrong_wiring", 3);
    }
}
