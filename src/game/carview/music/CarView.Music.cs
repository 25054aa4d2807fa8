namespace Kestrum;

/// <summary>The stereo, and what its bass can shake.</summary>
public sealed partial class CarView
{
    const float TurnOnRoad = 0.32f, PitchAtHome = 0.11f; // of the hardest kick: radians and meters a second

    public InteriorSound interiorSound = null!;
    public readonly List<ShakingCarPart> shakingParts = [];

    /// <summary>Its speakers, as they are at the moment.</summary>
    public readonly List<ShakingSoundDynamics> dynamics = [];

    bool kicksUp;

    /// <summary>One sees and hears through it.</summary>
    public bool HasBrokenPane
    {
        get
        {
            foreach (BreakOffCarPart one in breakOffCarParts)
                if (one.glass is { isBroken: true })
                    return true;
            return false;
        }
    }

    public void GetDynamicsAndResetShakingParts()
    {
        foreach (ShakingCarPart part in shakingParts) part.Rest();
        dynamics.Clear();
        if (Assembler?.GetCurrentPart(CarAssembler.PlaceId_MusicMain) is { Flags.IsInstalled: true } main) dynamics.Add(main.Object.GetOrAdd<ShakingSoundDynamics>());
        foreach (MultiSocket socket in multiSockets)
            if (socket.Object.GetInTree<MusicCarPart>(includeInactive: true) is { Flags.IsInstalled: true } speaker)
                dynamics.Add(speaker.Object.GetOrAdd<ShakingSoundDynamics>());
    }

    /// <summary>By a beat, 0 to 1 and a little more.</summary>
    public void KickBody(float strength)
    {
        kicksUp = !kicksUp;
        if (!IsDriving) springs.Pitch(strength * (kicksUp ? PitchAtHome : -PitchAtHome));
        else if (Rb.Motion == Motion.Dynamic) Rb.TurningVelocity -= Transform.Right * (strength * TurnOnRoad);
    }
}
