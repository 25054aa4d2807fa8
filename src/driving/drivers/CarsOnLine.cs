namespace Kestrum;

/// <summary>Where on a line everybody is, found once a step for all drivers who want to know.</summary>
public sealed class CarsOnLine(DrivingLine line)
{
    public sealed class Place(Quorv_CarController car)
    {
        public const float Length = 4.4f, Width = 1.85f;

        public Quorv_CarController Car { get; } = car;

        /// <summary>Metres, as the <see cref="DrivingLine"/> counts them; metres a second along it and to its right.</summary>
        public float Along { get; internal set; } = float.NaN;
        public float Aside { get; internal set; }
        public float Speed { get; internal set; }
        public float Drift { get; internal set; }

        /// <summary>Metres of the road that he takes up from side to side: whoever was turned stands across it.</summary>
        public float Across { get; internal set; } = Width;
        internal bool HasLooked;
    }

    const float Drifts = 0.4f; // of a right angle: as far as a car slides in a bend
    const float Wake = 60, WakeWide = 3; // metres
    const float Calm = 20, Windy = 30; // m/s; below the first one nobody feels the air
    const float Pulls = 1.8f; // of what the air takes from a car that is as fast: with less, two of the same kind would never pass each other

    readonly List<Place> cars = new(4);

    public DrivingLine Line => line;
    public List<Place> Cars => cars;

    public Place Add(Quorv_CarController car)
    {
        var place = new Place(car);
        cars.Add(place);
        Find(place);
        return place;
    }

    public void Remove(Quorv_CarController car) => cars.RemoveAll(place => place.Car == car);

    /// <summary>Call it in each step. Whoever asks a second time begins a new one, and looks for all.</summary>
    public void Look(Place asks)
    {
        if (asks.HasLooked)
        {
            foreach (Place place in cars)
            {
                Find(place);
                place.HasLooked = false;
            }
            foreach (Place place in cars) Pull(place);
        }
        asks.HasLooked = true;
    }

    /// <summary>Behind another the air moves along with him, so whoever follows gains on him where it is straight.</summary>
    void Pull(Place place)
    {
        float wind = 0;
        foreach (Place other in cars)
            if (line.Ahead(place.Along, other.Along) - Place.Length is > 0 and < Wake and var gap && MathF.Abs(other.Aside - place.Aside) < WakeWide)
                wind = MathF.Max(wind, (1 - gap / Wake) * other.Speed * Math.Clamp((other.Speed - Calm) / (Windy - Calm), 0, 1));
        Body body = place.Car.RB;
        if (wind > 0) body.AddForce(wind * Pulls * body.Drag * body.Mass * line.Forward(place.Along));
    }

    void Find(Place place)
    {
        Vector3 at = place.Car.Transform.Position;
        place.Along = float.IsNaN(place.Along) ? line.Find(at) : line.Follow(at, place.Along);
        // Whoever was put back on the road is somewhere else at once.
        if ((line.Place(place.Along, 0) - at).LengthSquared() > 400) place.Along = line.Find(at);
        place.Aside = line.Aside(at, place.Along);
        Vector3 velocity = place.Car.RB.Velocity;
        place.Speed = Vector3.Dot(velocity, line.Forward(place.Along));
        place.Drift = Vector3.Dot(velocity, line.Right(place.Along));
        float turned = MathF.Abs(Vector3.Dot(place.Car.Transform.Forward, line.Right(place.Along)));
        place.Across = float.Lerp(Place.Width, Place.Length, MathF.Max(turned - Drifts, 0) / (1 - Drifts));
    }
}
