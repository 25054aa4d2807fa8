namespace Kestrum;

/// <summary>Brings a car back onto the road that got stuck or lost, to the nearest of the places below this object.</summary>
public sealed class DesertWarpController : Component
{
    const float Room = 9; // metres that a car needs for itself
    const float ComesBy = 3; // seconds that a driver behind him needs to see him and stop
    const float TurningRound = 20; // metres that one would rather be put down farther away
    const float ByTrack = 1.7f; // times as near a track has to be as a road, which people know and get away from
    const float Bank = 5, Climbs = 20; // metres that one may have slid down, and how much farther each further one up makes a place: nobody is lifted onto a hill or a pier
    const float Unnoticed = 40, Share = 0.25f, Saved = 3; // metres nearer to his goal, and of the way to it, that nobody minds; and how much farther each further one makes a place: help is no short cut
    const float OnHisOwn = 12; // metres from where he was put down until he has driven again

    [Handed] readonly IWithTraffic world = null!;

    /// <summary>Where one asks the way.</summary>
    public RoadMap? roads;

    /// <summary>Where no workshop is near, a wreck would stay one.</summary>
    public bool repairs;

    readonly WayThere way = new();
    Vector3? putDown;

    /// <summary>Not from the workshop as long as it only stands there: on a lift, perhaps without wheels.</summary>
    public static bool CanHelp(Quorv_CarController car) =>
        car is { canControl: true, RB.Motion: Motion.Dynamic } && car.Object.Get<CarView>() is not { State.isInsideGarage: true, IsDriving: false };

    public void WarpToNearestPoint(Vector3? goal = null)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || !CanHelp(car)) return;
        Transform? place = NearestTo(car.Transform.Position, car, goal);
        PutAt(place, car);
        putDown = place?.Position;
    }

    /// <summary>He has not driven there himself.</summary>
    public bool WasPutDownAt(Vector3 place)
    {
        if (putDown is { } brought && (brought - place).XZDistance2() > OnHisOwn * OnHisOwn) putDown = null;
        return putDown != null;
    }

    /// <summary>Where the way to a goal leads from a place. On a hill that is seldom where the goal lies.</summary>
    Vector3 Onwards(Vector3 place, Vector3 goal)
    {
        const float SeesWay = 30; // metres
        if (roads == null) return goal;
        way.Look(place, goal);
        return way.Ahead(place, SeesWay) ?? goal;
    }

    public void Warp(Quorv_CarController car) => PutAt(NearestTo(car.Transform.Position, car), car);

    /// <summary>Before a place, with the way out ahead; on the road only when all else is taken.</summary>
    public void Arrive(Quorv_CarController car, Vector3 place) => PutAt(Stage.Scenes.FindFirst<ParkingPlaces>()?.FindFree(place, car) ?? NearestTo(place, car, comesFrom: place), car);

    /// <summary>False when the place is taken.</summary>
    public bool TryPutBack(Quorv_CarController car, Vector3 place, Quaternion turn)
    {
        if (!IsFree(place, car)) return false;
        Quorv.PutDown(car, place, turn);
        return true;
    }

    void PutAt(Transform? place, Quorv_CarController car)
    {
        if (place == null) return;
        if (repairs) car.Damage?.Repair();
        Quorv.PutDown(car, place.Position, place.Rotation);
    }

    /// <summary>A car goes where no other one is, and drives on towards its goal or, without one, the way it drove.</summary>
    public Transform? NearestTo(Vector3 from, Quorv_CarController? car = null, Vector3? goal = null, Vector3? comesFrom = null)
    {
        (Transform? nearest, float least) = (null, float.MaxValue);
        foreach (SceneObject place in Object.Children)
        {
            float away = (place.Transform.Position - from).XZDistance();
            if (car != null)
            {
                if (place.Get<FieldTrack>() is { } track)
                {
                    if (!track.isCourse) away *= ByTrack;
                    else if (comesFrom == null) continue;
                }
                away += MathF.Max(place.Transform.Position.Y - from.Y - Bank, 0) * Climbs;
                if (goal is { } far && (far - from).XZDistance() is var left) away += MathF.Max(left - (far - place.Transform.Position).XZDistance() - MathF.Min(Unnoticed, left * Share), 0) * Saved;
                if (away > least) continue; // before anybody asks the way from there
                Vector3 onwards = goal is { } end ? Onwards(place.Transform.Position, end) - place.Transform.Position : comesFrom is { } start ? place.Transform.Position - start : car.Transform.Forward;
                if (Vector3.Dot(place.Transform.Forward, onwards) < 0) away += TurningRound;
            }
            if (away > least || car != null && !IsFree(place.Transform.Position, car)) continue;
            (nearest, least) = (place.Transform, away);
        }
        return nearest;
    }

    bool IsFree(Vector3 place, Quorv_CarController car)
    {
        foreach (Quorv_CarController other in Quorv_SceneManager.Instance.allVehicles)
            if (other != car && other.IsAlive() && (other.Transform.Position - place).XZDistance2() < Room * Room)
                return false;
        return world.trafficController is not { } traffic || !traffic.IsAlive() || traffic.IsFree(place, Room, ComesBy);
    }
}
