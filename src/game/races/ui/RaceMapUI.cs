/*
 * Sets up the minimap once for each race that comes up and then fades it in. The canvas starts
 * transparent, and EveryFrame waits until the race has both its view and the player's car. It then
 * remembers that race, so later frames return at once.
 */
namespace Kestrum;

/// <summary>The map in the corner of a race, with everybody on it.</summary>
[Needs<MinimapUI>, Needs<CanvasGroup>]
public sealed class RaceMapUI : CanvasComponent, IEveryFrame
{
    const float Comes = 0.25f; // seconds

    [Handed] readonly IWithRace world = null!;

    RaceDataContainer? race;

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Get<CanvasGroup>()!.Alpha = 0;
    }

    public void EveryFrame(float seconds)
    {
        if (world.race is not { raceView: not null, playerRaceCar: not null } now || now == race) return;
        race = now;
        MinimapUI map = Object.Get<MinimapUI>()!;
        map.SetDataForScene(now.raceMeta.scene);
        // The player is left out, as SetPlayer takes him together with the spline.
        foreach (IRaceCar racer in now.participants)
            if (racer != now.playerRaceCar)
                map.AddEnemy(racer.quorv.Transform);
        map.SetPlayer(now.playerRaceCar.quorv.Transform, now.raceMeta.splineData);
        Object.Get<CanvasGroup>()!.FadeTo(1, Comes);
    }
}
