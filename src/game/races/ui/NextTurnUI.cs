namespace Kestrum;

/// <summary>An arrow for the next crossing or sharp bend, early enough for whoever comes fast. While it is red, he comes too fast.</summary>
public sealed class NextTurnUI : Component, IEveryFrame
{
    const float SecondsBefore = 7, Earliest = 100, Furthest = 450, Here = 10; // metres
    const float UntilTurned = 0.4f; // seconds
    const float Careful = 0.85f; // of what the car holds at its best: on a wide road that leaves nobody any room
    const float Brakes = 0.5f, Reacts = 1.1f, Slow = 10, SeesBend = 90, StaysFor = 0.5f; // of what brakes can do, seconds, m/s, metres, seconds

    const float LooksAside = 0.6f, Onwards = 20; // the cosine of the angle, metres
    const float LagsBehind = 0.985f, Later = 40, Beside = 3; // the cosine of the angle, metres

    [Handed] readonly IWithRace world = null!;

    public Image arrow = null!;
    public Label distance = null!;
    public Sprite left = null!, right = null!, ahead = null!, round = null!;
    public Color calm, hurried;

    RaceDataContainer? race;
    BendSpeeds? speeds;
    RaceTurn? next;
    ETurn? shown;
    float braking, toNext;

    public void EveryFrame(float seconds)
    {
        if (race != world.race) (race, speeds, next, braking) = (world.race, null, null, 0);
        ETurn? turn = null;
        if (race is { IsRunning: true, line: { } line, raceMeta.raceType: not ERaceType.DragRace })
        {
            (Quorv_CarController car, SplineProjection where) = (race.playerRaceCar.quorv, race.tracker.FindOnWay(race.playerRaceCar.RaceData));
            float own = where.percent * line.Length, speed = car.speed / 3.6f;
            if (own <= 0 && !line.IsClosed) own = line.Follow(car.Transform.Position, 0); // the grid lies before the start
            // Whoever brakes for a turn still sees it. Beside the course the nearest piece of the way may be another one.
            bool isTurned = race.LooksBackFor > UntilTurned, isOnWay = !isTurned && !race.tracker.IsFarOff(race.playerRaceCar.RaceData);
            // Whoever has missed a bend, or turned in too far, would read its arrow as seen from where he looks now.
            float along = Vector3.Dot(car.Transform.Forward, line.Forward(own));
            ETurn? aside = isOnWay && along < LooksAside ? SideOfWay(line, own, car.Transform) : null;
            next = isOnWay && aside == null ? FindNext(race, line, own, speed) : null;
            // Late in a bend to the left, the arrow of the right one behind it would send him off the road.
            if (next is { turn: ETurn.Left or ETurn.Right } && (along < LagsBehind && toNext > Later || race.tracker.BesideRoad(race.playerRaceCar.RaceData) > Beside)
                && SideOfWay(line, own, car.Transform) is var side && side != next.turn) (aside, next) = (side, null);
            speeds ??= new BendSpeeds(line, car, Careful);
            braking = isOnWay && speed > Slow && speeds.At(own, 0, speed, Brakes * car.AllWheelColliders[0].tyreGrip, reaction: Reacts) < speed ? StaysFor : braking - seconds;
            turn = isTurned ? ETurn.Round : aside ?? next?.turn ?? (isOnWay && braking > 0 ? SideOfBend(line, own) : null);
        }
        arrow.Color = braking > 0 || turn == ETurn.Round ? hurried : calm;
        distance.Text = next == null || toNext < Here ? "" : MarkerPlace.HowFar(toNext);
        if (turn == shown) return;
        shown = turn;
        arrow.Object.Active = turn != null;
        if (turn == null) return;
        arrow.Sprite = turn switch { ETurn.Left => left, ETurn.Right => right, ETurn.Round => round, _ => ahead };
        arrow.Transform.PunchScale(new Vector3(0.3f), 0.6f);
    }

    RaceTurn? FindNext(RaceDataContainer race, DrivingLine line, float own, float speed)
    {
        float least = Furthest;
        RaceTurn? nearest = null;
        foreach (RaceTurn turn in race.turns)
            if (line.Ahead(own, turn.along) is var far and > 0 && far < least)
                (nearest, least) = (turn, far);
        if (nearest == null) return null;
        toNext = line.Ahead(own, nearest.begins);
        return toNext < MathF.Max(speed * SecondsBefore, Earliest) || nearest == next ? nearest : null;
    }

    static ETurn SideOfWay(DrivingLine line, float own, Transform car) =>
        Vector3.Dot(line.Place(own + Onwards, 0) - car.Position, car.Right) < 0 ? ETurn.Left : ETurn.Right;

    static ETurn SideOfBend(DrivingLine line, float own)
    {
        float sharpest = 0;
        for (float far = 0; far < SeesBend; far += 2 * DrivingLine.Spacing)
            if (line.Bend(own + far) is var bend && MathF.Abs(bend) > MathF.Abs(sharpest))
                sharpest = bend;
        return sharpest < 0 ? ETurn.Left : ETurn.Right;
    }
}
