namespace Kestrum;

/// <summary>An arrow for the next crossing or sharp bend, early enough for whoever comes fast.</summary>
public sealed class NextTurnUI : Component, IEveryFrame
{
    const float SecondsBefore = 4.5f, Earliest = 70; // metres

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

    static RaceTurn? FindNext(RaceDataContainer race, DrivingLine line)
    {
        float own = race.playerRaceCar.RaceData.Projection.percent * line.Length, sees = MathF.Max(race.playerRaceCar.quorv.speed / 3.6f * SecondsBefore, Earliest);
        foreach (RaceTurn turn in race.turns)
            if (line.Ahead(own, turn.along) is var far and > 0 && far < sees)
                return turn;
        return null;
    }
}
