namespace Kestrum;

/// <summary>An arrow for the next crossing or sharp bend, early enough for whoever comes fast.</summary>
public sealed class NextTurnUI : Component, IEveryFrame
{
    const float SecondsBefore = 4.5f, Earliest = 70, Furthest = 300; // metres
    const float Back = -0.5f;

    [Handed] readonly IWithRace world = null!;

    public Image arrow = null!;
    public Sprite left = null!, right = null!, ahead = null!;

    RaceTurn? shown;

    public void EveryFrame(float seconds)
    {
        RaceTurn? next = world.race is { IsRunning: true, line: { } line } race ? FindNext(race, line) : null;
        if (next == shown) return;
        shown = next;
        arrow.Object.Active = next != null;
        if (next == null) return;
        arrow.Sprite = next.turn switch { ETurn.Left => left, ETurn.Right => right, _ => ahead };
        arrow.Transform.PunchScale(new Vector3(0.3f), 0.6f);
    }

    /// <summary>Whoever brakes for a turn still sees it; whoever drives back sees none.</summary>
    RaceTurn? FindNext(RaceDataContainer race, DrivingLine line)
    {
        (Quorv_CarController car, SplineProjection where) = (race.playerRaceCar.quorv, race.tracker.FindOnWay(race.playerRaceCar.RaceData));
        if (Vector3.Dot(car.Transform.Forward, where.forward) < Back) return null;
        float own = where.percent * line.Length, sees = MathF.Max(car.speed / 3.6f * SecondsBefore, Earliest);
        foreach (RaceTurn turn in race.turns)
            if (line.Ahead(own, turn.along) is var far and > 0 && (far < sees || (turn == shown && far < Furthest)))
                return turn;
        return null;
    }
}
