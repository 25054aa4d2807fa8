namespace Kestrum;

/// <summary>What loud bass does to a car: it kicks the body, lets doors and hood tremble, pumps the speakers, and in the end breaks things off.</summary>
sealed class BassShaker(CarView car)
{
    const float BeatThreshold = 0.15f; // seconds from one beat to the next
    const float Fades = 3; // of a magnitude, in a second

    readonly List<MusicWindController> cloths = [];
    float sinceBeat, sinceBreak;

    /// <summary>Parts may have come and gone since the last time.</summary>
    public void Begin()
    {
        (sinceBeat, sinceBreak) = (BeatThreshold, BeatThreshold);
        car.Stereo.GetDynamicsAndResetShakingParts();
        cloths.Clear();
        car.Stage.Scenes.FindAll(cloths);
    }

    public void Rest()
    {
        foreach (ShakingCarPart part in car.Stereo.shakingParts)
            if (part.IsAlive())
                part.Rest();
        foreach (ShakingSoundDynamics speaker in car.Stereo.dynamics)
            if (speaker.IsAlive())
                speaker.Rest();
    }

    /// <summary>The level is that of the lowest band.</summary>
    public void Feel(CarMusicConfig tune, float level, float volumePower, float gain, bool spares, float seconds)
    {
        (sinceBeat, sinceBreak) = (sinceBeat + seconds, sinceBreak + seconds);
        if (level >= Math.Clamp(volumePower, 0, 1) * tune.pushLimits.X && sinceBeat > BeatThreshold) Beat(tune, level, gain);
        if (!spares && level >= tune.breakLimit && sinceBreak > BeatThreshold) WearOut(gain);
        foreach (ShakingCarPart part in car.Stereo.shakingParts) part.Shake(Fades, seconds);
        foreach (ShakingSoundDynamics speaker in car.Stereo.dynamics) speaker.Shake(Fades, seconds);
    }

    void Beat(CarMusicConfig tune, float level, float gain)
    {
        sinceBeat = 0;
        (float from, float to) = (tune.pushLimits.X, tune.pushLimits.Y);
        float share = to > from ? Math.Clamp((level - from) / (to - from), 0, 1) : 0;
        float strength = float.Lerp(tune.pushForceMinMax.X, tune.pushForceMinMax.Y, share) + float.Lerp(tune.gainPushPower.X, tune.gainPushPower.Y, gain);
        car.Stereo.KickBody(strength);
        foreach (ShakingCarPart part in car.Stereo.shakingParts) part.magnitude = Math.Min(strength, 1);
        foreach (ShakingSoundDynamics speaker in car.Stereo.dynamics) speaker.magnitude = Math.Min(strength + 0.3f, 1);
        if (!car.State.isInsideGarage) return;
        foreach (MusicWindController cloth in cloths)
            if (cloth.IsAlive())
                cloth.Beat(Math.Min(strength, 1));
    }

    void WearOut(float gain)
    {
        sinceBreak = 0;
        foreach (BreakOffCarPart weak in car.breakOffCarParts)
        {
            if (weak.isBroken || weak.gainThreshold > gain || !weak.IsAlive() || ++weak.beatsTaken < weak.maxBeats) continue;
            weak.isBroken = true;
            if (weak.glass != null) weak.glass.Break();
            else if (weak.carPart != null) car.Assembler?.Breakage.BreakOffCarPart(weak.carPart, weak.Transform.DirectionToWorld(weak.pushForce));
            // One thing at a time is more than enough.
            return;
        }
    }
}
