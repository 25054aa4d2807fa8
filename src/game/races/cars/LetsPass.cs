namespace Kestrum;

/// <summary>Whoever was just put back onto the road stands there amid the others. For a moment they pass through him, and then until nobody is in him any more.</summary>
public sealed class LetsPass : Component, IEveryFrame
{
    const float Moment = 2, Drives = 15; // seconds from when he drives, in km/h

    /// <summary>In metres, from the middle of one car to that of the other.</summary>
    const float Clear = 6;

    readonly List<Body> others = [];
    Quorv_CarController car = null!;
    float left;

    public void Begin(RaceDataContainer race, IRaceCar racer)
    {
        (car, left) = (racer.quorv, Moment);
        foreach (IRaceCar other in race.participants)
        {
            if (other == racer || others.Contains(other.quorv.RB)) continue;
            car.RB.Ignore(other.quorv.RB);
            others.Add(other.quorv.RB);
        }
    }

    public void EveryFrame(float seconds)
    {
        if (others.Count == 0) return;
        if (MathF.Abs(car.speed) > Drives) left -= seconds;
        if (left > 0) return;
        for (int i = others.Count - 1; i >= 0; i--)
        {
            if (others[i].IsAlive() && Vector3.Distance(car.Transform.Position, others[i].Transform.Position) < Clear) continue;
            car.RB.Ignore(others[i], ignore: false);
            others.RemoveAt(i);
        }
    }
}
