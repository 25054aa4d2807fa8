namespace Kestrum;

/// <summary>One of the town's cars on its endless way. Far from the player it costs next to nothing.</summary>
[Authored]
public sealed class TrafficCar
{
    public TrafficModel model = null!;

    /// <summary>Against the line of the road.</summary>
    public bool comesBack;

    /// <summary>Of the road's length, where it is in the beginning.</summary>
    public float start;

    /// <summary>What its driver likes to drive, in km/h.</summary>
    public float speed = 46;

    const float Axle = 1.3f; // metres from its middle

    SceneObject seen = null!;
    TrafficRoad road = null!;
    Color paint;

    internal TrafficDriver Driver { get; private set; } = null!;
    internal TrafficBody? Body { get; private set; }
    internal RoadUser Me { get; } = new();
    internal Vector3 Place => Body?.Car.Transform.Position ?? seen.Transform.Position;

    internal void Begin(TrafficRoad road, SceneObject parent)
    {
        this.road = road;
        paint = model.paints[Random.Shared.Next(model.paints.Count)];
        int way = comesBack ? -1 : 1;
        Driver = new TrafficDriver(road, Me, way, speed / 3.6f);
        road.Users.Add(Me);
        seen = model.far.Spawn(parent);
        seen.Get<TrafficColorView>()?.Paint(paint);
        PutBack(start * road.Line.Length);
    }

    /// <summary>Onto its lane, at rest.</summary>
    internal void PutBack(float along)
    {
        BecomeLight();
        Driver.BeginAnew();
        (Me.Along, Me.Aside, Me.Speed, Me.IsAway) = (along, Driver.Side, 0, false);
        Glide(0);
    }

    internal void Glide(float seconds)
    {
        Driver.Glide(seconds);
        Show();
    }

    /// <summary>False when there is no such car left; then it glides on.</summary>
    internal bool BecomeWhole()
    {
        if (model.Take() is not { } body) return false;
        Body = body;
        body.Wake(seen.Transform.Position + 0.03f * Vector3.UnitY, Turn(), Me.Speed * Driver.Way, paint);
        seen.Active = false;
        return true;
    }

    internal void BecomeLight()
    {
        if (Body is not { } body) return;
        Body = null;
        body.Sleep();
        model.GiveBack(body);
        Show(); // or it would be seen for a moment where it was left
        seen.Active = true;
    }

    internal void Show(bool on)
    {
        BecomeLight();
        if (seen.Active != on) seen.Active = on;
    }

    void Show() => seen.Transform.SetPose(road.Line.Place(Me.Along, Me.Aside), Turn());

    /// <summary>From axle to axle, or it would jerk from piece to piece of the road.</summary>
    Quaternion Turn() => ((road.Line.Place(Me.Along + Axle, 0) - road.Line.Place(Me.Along - Axle, 0)) * Driver.Way).LookRotation();
}
