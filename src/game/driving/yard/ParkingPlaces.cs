namespace Kestrum;

/// <summary>Where a car stands in nobody's way before the places of the map: below this object, of each place the best first.</summary>
public sealed class ParkingPlaces : Component
{
    const float Near = 45, Clearance = 0.5f, Arrives = 35, SameGround = 6.5f; // metres

    static readonly Vector3 room = new(2.4f, 1.2f, 5);
    static readonly HitFilter anything = new(LayerMask.All, WithTriggers: false);
    static readonly Collider[] inTheWay = new Collider[1];

    /// <summary>Null when something stands in each of them.</summary>
    public Transform? FindFree(Vector3 goal, Quorv_CarController? car = null)
    {
        foreach (SceneObject place in Object.Children)
            if ((place.Transform.Position - goal).XZDistance2() < Near * Near && IsFree(place.Transform, car))
                return place.Transform;
        return null;
    }

    /// <summary>Somebody has got there, and does not drive by on the lake bed below.</summary>
    public bool IsAt(Vector3 goal, Vector3 who)
    {
        foreach (SceneObject place in Object.Children)
            if (place.Transform.Position is var spot && (spot - goal).XZDistance2() < Near * Near && MathF.Abs(spot.Y - who.Y) < SameGround && MathF.Min((spot - who).XZDistance2(), (goal - who).XZDistance2()) < Arrives * Arrives)
                return true;
        return false;
    }

    bool IsFree(Transform place, Quorv_CarController? car) =>
        Stage.Physics.OverlapBox(place.PointToWorld(new Vector3(0, Clearance + room.Y / 2, 0)), room, place.Rotation, anything with { Except = car?.Object }, inTheWay) == 0;
}
