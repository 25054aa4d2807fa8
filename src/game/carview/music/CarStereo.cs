namespace Kestrum;

/// <summary>The stereo, and what its bass can shake.</summary>
public sealed class CarStereo(CarView car)
{
    const float TurnOnRoad = 0.32f, PitchAtHome = 0.11f; // of the hardest kick: radians and meters a second

    public List<MultiSocket> multiSockets = [];

    /// <summary>A speaker in a door wants it closed.</summary>
    public bool closeDoorsForDynamics;

    /// <summary>The radio plays, which costs battery.</summary>
    public bool IsMusicOn { get; set; }

    public InteriorSound interiorSound = null!;
    public readonly List<ShakingCarPart> shakingParts = [];

    /// <summary>Its speakers, as they are at the moment.</summary>
    public readonly List<ShakingSoundDynamics> dynamics = [];

    bool kicksUp;

    public void ShowAllMultiSockets() => HighlightMultiSockets(true);
    public void HideAllMultiSockets() => HighlightMultiSockets(false);

    public void HideMultiSocketsIfShown()
    {
        if (car.State.shownMultisockets) HideAllMultiSockets();
    }

    void HighlightMultiSockets(bool on)
    {
        foreach (MultiSocket socket in multiSockets) socket.Highlight(on, on);
        car.State.shownMultisockets = on;
    }

    public void GetDynamicsAndResetShakingParts()
    {
        foreach (ShakingCarPart part in shakingParts) part.Rest();
        dynamics.Clear();
        if (car.Assembler?.GetCurrentPart(CarAssembler.PlaceId_MusicMain) is { Flags.IsInstalled: true } main) dynamics.Add(main.Object.GetOrAdd<ShakingSoundDynamics>());
        foreach (MultiSocket socket in multiSockets)
            if (socket.Object.GetInTree<MusicCarPart>(includeInactive: true) is { Flags.IsInstalled: true } speaker)
                dynamics.Add(speaker.Object.GetOrAdd<ShakingSoundDynamics>());
    }

    /// <summary>By a beat, 0 to 1 and a little more.</summary>
    public void KickBody(float strength)
    {
        kicksUp = !kicksUp;
        if (!car.IsDriving) car.springs.Pitch(strength * (kicksUp ? PitchAtHome : -PitchAtHome));
        else if (car.Rb.Motion == Motion.Dynamic) car.Rb.TurningVelocity -= car.Transform.Right * (strength * TurnOnRoad);
    }
}
