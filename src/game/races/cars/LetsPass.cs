namespace Kestrum;

/// <summary>Whoever was just put back onto the road stands there amid the others. For a moment they pass through him, and then until nobody is in him any more.</summary>
public sealed class LetsPass : Component, IEveryFrame
{
    const float Moment = 3; // seconds

    /// <summary>In metres, from the middle of one car to that of the other.</summary>
    const float Clear = 6;

    readonly List<Body> others = [];
    Body own = null!;
    float left;

    public void Begin(RaceDataContainer race, IRaceCar car)
    {
        (own, left) = (car.quorv.RB, Moment);
        foreach (IRaceCar other in race.participants)
        {
            if (other == car || others.Contains(other.quorv.RB)) continue;
            own.Ignore(other.quorv.RB);
            others.Add(other.quorv.RB);
        }
    }

    public void EveryFrame(float seconds)
    {
        if (others.Count == 0 || (left -= seconds) > 0) return;
        for (int i = others.Count - 1; i >= 0; i--)
        {
            if (others[i].IsAlive() && Vector3.Distance(own.Transform.Position, others[i].Transform.Position) < Clear) continue;
            own.Ignore(others[i], ignore: false);
            others.RemoveAt(i);
        }
    }
}
