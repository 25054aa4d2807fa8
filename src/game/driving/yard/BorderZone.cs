namespace Kestrum;

/// <summary>The edge of the map: who comes this far, on wheels or on foot, soon looks the other way.</summary>
public sealed class BorderZone : Component, ITriggerEnter, ITriggerStay
{
    const float Rests = 2; // seconds, so that nobody is fetched twice
    const float Back = 14, Clears = 1.6f, Above = 25, Drop = 0.3f, Flat = 0.85f; // metres, metres round a car, metres, metres, how much the ground looks up

    const float SecondsToRead = 3;
    const string Ends = "drive_map_ends";

    static readonly HitFilter solid = new(LayerMask.Walkable, WithTriggers: false);
    static readonly Collider[] inTheWay = new Collider[4];

    [Handed] readonly Happenings happenings = null!;

    /// <summary>Where the places are that one comes back to.</summary>
    [MainField] public DesertWarpController roads = null!;

    /// <summary>Seconds in which one sees that there is nothing out here.</summary>
    public float warpTime = 0.4f;

    bool _isWarping;

    public void TriggerEnter(Collider other)
    {
        if (_isWarping || other.IsTrigger) return;
        if (other.Object.GetUpwards<Quorv_CarController>() is { } car) StartRoutine(Fetch(car, null));
        else if (other.Object.GetUpwards<PlayerController>() is { } player) StartRoutine(Fetch(null, player));
    }

    /// <summary>Who came while somebody else was fetched is next.</summary>
    public void TriggerStay(Collider other) => TriggerEnter(other);

    IEnumerator<Wait> Fetch(Quorv_CarController? car, PlayerController? player)
    {
        _isWarping = true;
        Vector3 at = (car?.Transform ?? player!.Transform).Position, outwards = car is { RB.Velocity: var way } ? way.XZPlaneNormalized() : default;
        yield return Wait.Seconds(warpTime);
        LoadingPanel.DoBehind(() =>
        {
            if (car.IsAlive())
            {
                happenings.Tell(What.BroughtBack);
                if (FindWayBack(at, outwards) is var (place, facing)) Quorv.Transport(car, place + Drop * Vector3.UnitY, facing);
                else roads.Warp(car);
                Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate(Ends));
            }
            if (player.IsAlive())
            {
                if (FindWayBack(at, (player.Transform.Position - at).XZPlaneNormalized()) is var (step, look)) player.SetPoint(step, look);
                else if (roads.NearestTo(player.Transform.Position) is { } road) player.SetPoint(road);
                PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(Ends, SecondsToRead, 1));
            }
        });
        yield return Wait.Seconds(Rests);
        _isWarping = false;
    }

    /// <summary>Where he came from there was room a moment ago, and he need not look for the way that he knew.</summary>
    (Vector3 Place, Quaternion Facing)? FindWayBack(Vector3 at, Vector3 outwards)
    {
        Vector3 place = at - Back * outwards;
        if (outwards == default || !Stage.Physics.Ray(place + Above * Vector3.UnitY, -Vector3.UnitY, 2 * Above, solid, out Hit ground) || ground.Normal.Y < Flat) return null;
        if (Stage.Physics.OverlapSphere(ground.Point, Clears, solid with { Except = ground.Object }, inTheWay) > 0) return null;
        Vector3 back = Vector3.Dot(outwards, ground.Normal) * ground.Normal - outwards;
        return (ground.Point, back.LookRotation());
    }
}
