namespace Kestrum;

/// <summary>The edge of the map: who comes this far, on wheels or on foot, is soon back on the nearest road.</summary>
public sealed class BorderZone : Component, ITriggerEnter, ITriggerStay
{
    const float Rests = 2; // seconds, so that nobody is fetched twice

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
        yield return Wait.Seconds(warpTime);
        if (car.IsAlive())
        {
            happenings.Tell(What.BroughtBack);
            roads.Warp(car);
        }
        if (player.IsAlive() && roads.NearestTo(player.Transform.Position) is { } place) player.SetPoint(place);
        Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate("drive_map_ends"));
        yield return Wait.Seconds(Rests);
        _isWarping = false;
    }
}
