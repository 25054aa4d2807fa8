namespace Kestrum;

/// <summary>What the player sticks onto his car says itself where it goes; here is what his hands do.</summary>
public sealed partial class PlayerController
{
    public static bool MayBuild => !WorldState.InteractionBlocked && !WorldState.AssembleBlocked;

    /// <summary>What was in his hand is on the car now.</summary>
    public void HasFitted()
    {
        SetHoldNothing();
        world.asmSounds?.PlayCarPartInstalled();
    }

    void HideAccessorySockets()
    {
        car?.HideNumberPlateSockets();
        car?.HideToySockets();
    }

    /// <summary>Speakers go into any door that has room for them.</summary>
    void InstallIntoMultiSocket(MainCarPart part, MultiSocket socket)
    {
        if (!assembler!.Speakers.TryInstallPartIntoMultiSocket(part, socket)) return;
        SetHeldPartNull();
        assembler.OnResetHeldPart(part);
        world.asmSounds?.PlayCarPartInstalled();
    }
}
