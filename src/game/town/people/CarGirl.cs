/*
 * Once a second, weighs whether this person dances against whether music is near, and calls Dance
 * only when the two differ. That she dances is kept in the NpcController's flags, not here. Dance
 * then sets flag, gaze and animation together.
 */
namespace Kestrum;

/// <summary>Cannot stand still when the player's car plays loud music near by.</summary>
[Needs<NpcController>]
public sealed class CarGirl : Component, IEveryFrame
{
    const float DanceCheckPeriod = 1, DistanceToDance = 10, MinTotalVolumeToDance = 1;

    [Handed] readonly IWithCar world = null!;
    [Handed] readonly WorldData records = null!;

    /// <summary>Parameters of the movements; a different one each time.</summary>
    public List<string> danceAnimationsOptions = [];

    float untilCheck;
    int _lastDance = -1;

    NpcController npc => field ??= Object.Get<NpcController>()!;

    public void EveryFrame(float seconds)
    {
        if ((untilCheck -= seconds) > 0) return;
        untilCheck = DanceCheckPeriod;
        bool isDancing = npc.state.flags.isDancing, wanted = IsMusicNear(isDancing);
        if (wanted != isDancing) Dance(wanted);
    }

    /// <summary>Whoever dances already does not mind a quiet song.</summary>
    bool IsMusicNear(bool isDancing)
    {
        // Loudness above 1 is needed to begin, not to go on: turned down from 2 to 0.5, she keeps
        // dancing. Beyond 10 metres, or with the music off, she stops.
        return !npc.npcState.Flags.IsInCar && world.mainCarView is { } car && records.gpd.musicSaves is { IsPlaying: true } music
            && (isDancing || music.CurrentTotalPowerVolume > MinTotalVolumeToDance)
            && Vector3.DistanceSquared(car.Transform.Position, Transform.Position) <= DistanceToDance * DistanceToDance;
    }

    public void Dance(bool on)
    {
        npc.state.flags.isDancing = on;
        npc.Watches = on ? world.mainCarView?.Transform : null;
        if (on)
        {
            // Steps on by 1 to Count - 1, so with three entries 0 is followed by 1 or 2, never by
            // itself. A single entry repeats; the list must not be empty.
            _lastDance = (_lastDance + 1 + Random.Shared.Next(Math.Max(danceAnimationsOptions.Count - 1, 1))) % danceAnimationsOptions.Count;
            npc.AnimateLooped(danceAnimationsOptions[_lastDance]);
            npc.Remark(EOccasion.Dance);
        }
        else npc.ExitPrevAnimation();
    }
}
