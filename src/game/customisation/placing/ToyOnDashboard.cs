namespace Kestrum;

/// <summary>A toy stands on the dashboard or a seat, wherever that is flat enough to point at.</summary>
public sealed class ToyOnDashboard(ToyView toy) : PlacedThing(toy.Transform)
{
    /// <summary>In meters above and below what it stands on.</summary>
    const float Highest = 0.2f, Deepest = 0.03f, Above = 0.5f, HalfATeddy = 0.25f;

    static readonly Vector3 overDashboard = new(-0.26f, 0.31f, 0.64f);

    public override EPlacingTools Tools => EPlacingTools.Turn | EPlacingTools.Tilt | EPlacingTools.Depth;
    public override bool IsInCabin => true;

    /// <summary>From behind, a seat hides what sits on it: one looks over the dashboard.</summary>
    public override Vector3? SeenFrom => toy.mySocket is { toySocketType: EToySocket.PassengerSeat } seat ? seat.Transform.DirectionToWorld(overDashboard) : null;

    public override Vector3 Middle => SeenFrom == null ? base.Middle : base.Middle + Vector3.UnitY * HalfATeddy;

    public override void MoveAlong(Vector3 from, Vector3 way)
    {
        if (toy.mySocket is { } socket && toy.FindSurface(socket, from, way) is { } point) toy.PlaceAt(point);
    }

    /// <summary>Round its own feet.</summary>
    public override void Turn(Vector3 degrees)
    {
        toy.Transform.LocalRotation *= Angles.ToRotation(new Vector3(degrees.X, degrees.Z, degrees.Y));
        toy.SaveLocalPositioData();
    }

    /// <summary>Upwards, onto a stack of something, or into a soft seat.</summary>
    public override void Push(float meters)
    {
        Vector3 place = toy.Transform.Position;
        if (toy.mySocket is not { } socket || toy.FindSurface(socket, place + Vector3.UnitY * Above, -Vector3.UnitY) is not { } ground) return;
        toy.PlaceAt(place with { Y = Math.Clamp(place.Y + meters, ground.Y - Deepest, ground.Y + Highest) });
    }

    public override void Reset() => toy.GoToUsualPlace();
}
