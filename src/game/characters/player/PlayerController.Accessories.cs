namespace Kestrum;

/// <summary>What the player sticks onto his car says itself where it goes; here is what his hands do.</summary>
public sealed partial class PlayerController
{
    public static bool MayBuild => !WorldState.InteractionBlocked && !WorldState.AssembleBlocked;

    /// <summary>He has stuck it onto his car; who likes can let him move it about there.</summary>
    public event Action<Entity>? Fitted;

    /// <summary>What was in his hand is on the car now.</summary>
    public void HasFitted()
    {
        Entity fitted = state.entHeldMain!;
        SetHoldNothing();
        world.asmSounds?.PlayCarPartInstalled();
        Fitted?.Invoke(fitted);
    }

    /// <summary>As if he had picked it up.</summary>
    public void PutIntoHand(Entity thing)
    {
        if (state.HoldsSomething()) CommandDrop();
        Grab(thing);
        state.forceDefineCommands = true;
    }

    void HideAccessorySockets()
    {
        car?.Accessories.HideNumberPlateSockets();
        car?.Accessories.HideToySockets();
    }

    /// <summary>Speakers go into any door that has room for them.</summary>
    void InstallIntoMultiSocket(MainCarPart part, MultiSocket socket)
    {
        if (!assembler!.Speakers.TryInstallPartIntoMultiSocket(part, socket)) return;
        SetHeldPartNull();
        assembler.OnResetHeldPart(part);
        world.asmSounds?.PlayCarPartInstalled();
        if (part is MusicCarPart speaker) ProcessMusicPartInstalled(speaker);
    }
}
