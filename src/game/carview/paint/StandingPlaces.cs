namespace Kestrum;

/// <summary>Where the player can stand and work on a car: on the floor all round it, as far as he can walk there.</summary>
public sealed class StandingPlaces
{
    const float Around = 9, Height = 3, Step = 0.4f, EyeHeight = 1.64f;

    readonly List<Vector3> eyes = [];

    public StandingPlaces(CarView car)
    {
        SceneObject carrier = car.Object.AddChild("floor to stand on");
        carrier.Transform.Position = car.Transform.Position + Vector3.UnitY * (Height / 2 - 0.2f);
        var map = carrier.Add(new WalkMap { Size = new Vector3(Around, Height, Around) });
        map.Build();

        List<Vector3> places = [], way = [];
        for (float x = -Around / 2; x <= Around / 2; x += Step)
            for (float z = -Around / 2; z <= Around / 2; z += Step)
                if (map.FindNearest(car.Transform.Position + new Vector3(x, 0, z), Step / 2, out Vector3 place))
                    places.Add(place);
        if (places.Count > 0)
        {
            // The open floor. What nobody can walk to from there does not help.
            Vector3 open = places.MaxBy(place => Vector3.DistanceSquared(place, car.Transform.Position));
            foreach (Vector3 place in places)
                if (map.FindPath(open, place, way) == PathStatus.Complete)
                    eyes.Add(place + Vector3.UnitY * EyeHeight);
        }
        carrier.Destroy();
    }

    /// <summary>From there he looks.</summary>
    public IReadOnlyList<Vector3> Eyes => eyes;
}
