namespace Kestrum;

/// <summary>What the player's hands do with the radio, and with the wires of its amplifier.</summary>
[Needs<PlayerController>]
public sealed class MusicHands : Component
{
    const float ThrownOffBy = 0.6f;

    [Handed] readonly GameWorld world = null!;
    PlayerController player => field ??= Object.Get<PlayerController>()!;

    protected override void OnCreated()
    {
        player.actionsMap[ECommand.MusicControls] = CommandMusicControls;
        player.Hands.MusicPartFitted += Finish;
    }

    void CommandMusicControls()
    {
        if (player.car is { } view) MusicControlsUI.Open(player, view.Stereo.interiorSound);
    }

    /// <summary>An amplifier wants to be wired before it plays, and speakers may sit where he likes.</summary>
    void Finish(MusicCarPart part)
    {
        player.car?.Stereo.interiorSound.UpdateTotalPowerAndNotify();
        switch (part.musicPartType)
        {
            case EMusicPartType.Amp: MusicMatchWireGameUI.Open(player, part.ID, isRight => OnWired(part, isRight)); break;
            case EMusicPartType.Main: world.partMovementMenu?.ShowCarPartPlacementUI(part, EMovePartMode.Speaker, OnSpeakerMoved); break;
            case EMusicPartType.DoorDynamic: world.partMovementMenu?.ShowCarPartPlacementUI(part, EMovePartMode.DoorDynamic, OnSpeakerMoved); break;
        }
    }

    /// <summary>The amplifier hangs on the speaker, and the lid may rest on it.</summary>
    void OnSpeakerMoved()
    {
        player.assembler?.Music.TryUpdateMusicAmpSocket();
        player.car?.Doors.UpdateTrunkLimitAngle();
    }

    void OnWired(MusicCarPart amplifier, bool isRight)
    {
        if (isRight || player.assembler is not { } assembler) return;
        assembler.Breakage.ThrowOff(amplifier, -player.rotatable.Forward * ThrownOffBy);
        assembler.Readiness.CheckCanPlayMusic();
        PlayerMessages.Say("msg_wrong_wiring", 3);
    }
}
