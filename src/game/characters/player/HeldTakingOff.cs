namespace Kestrum;

/// <summary>Of a car that drives nothing comes off by a key that was hit by mistake: it has to be held for a moment, with the eyes on the part.</summary>
public sealed class HeldTakingOff(PlayerController player)
{
    const float Seconds = 0.45f;

    MainCarPart? part;
    float held;
    bool wasDown;

    /// <summary>The finger that has just done it is still to be lifted, which means nothing else.</summary>
    internal bool IsDone { get; private set; }

    /// <summary>Of the time that it takes.</summary>
    public float Share => part == null ? 0 : held / Seconds;

    /// <summary>What he has not tightened yet, and what a customer wants gone, comes off at once.</summary>
    public bool IsWantedFor(Entity? thing) =>
        thing is MainCarPart { Flags.IsInstalled: true, IsNextToComeOff: false } fitted && player.assembler is { CanDrive: true } assembler && assembler.IsAssembledPlaceID(fitted.PlaceID);

    internal void Advance(float seconds)
    {
        bool isDown = player.HoldsOther, begins = isDown && !wasDown;
        wasDown = isDown;
        IsDone &= isDown;
        if (begins && IsOffered) (part, held) = ((MainCarPart)player.state.entLookAt!, 0);
        if (part == null) return;
        if (!isDown || part != player.state.entLookAt || !IsOffered)
        {
            part = null;
            return;
        }
        held += seconds;
        if (held < Seconds) return;
        (part, IsDone) = (null, true);
        player.QueueCommand(ECommand.Uninstall);
    }

    bool IsOffered => player.state is { otherCommand: ECommand.Uninstall, otherNeed: null } && IsWantedFor(player.state.entLookAt);
}
