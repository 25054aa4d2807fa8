namespace Kestrum;

/// <summary>A thing that is made to travel: it has its own place in a trunk, and is counted there.</summary>
[Needs<PlaceableProp>]
public sealed class TrunkItem : Component
{
    const float SnapTime = 0.5f, Aside = 0.4f, OnCushion = 0.02f; // seconds, and metres

    /// <summary>How it lies there; a trunk is smaller than what people want to take along.</summary>
    public float scaleInTrunk = 1;
    public Vector3 trunkAngles, trunkPosition;

    /// <summary>How high another one of its kind stands on it, in meters at its usual size; 0 when none can.</summary>
    public float carriesAt;

    CarTrunk? trunk;
    TrunkSlot? slot;
    Routine? flight;

    /// <summary>No sun gets there, and without it everything on a seat would seem to hover.</summary>
    SoftShade? onSeat;

    internal TrunkSlot? Slot => slot;

    PlaceableProp prop => Object.Get<PlaceableProp>()!;

    /// <summary>As it lies there.</summary>
    public Vector3 SizeInTrunk => Object.Get<BoxCollider>() is { } box ? Vector3.Abs(Vector3.Transform(box.Size, Angles.ToRotation(trunkAngles))) * scaleInTrunk : new Vector3(scaleInTrunk);

    /// <summary>Whoever carried it away on the trunk's back has taken it out too.</summary>
    public bool isInTrunk => trunk.IsAlive() && Object.Parent == trunk.Object;

    public void PutIntoSlot(CarTrunk into, TrunkSlot at, bool isThere = false)
    {
        LeaveSlot();
        (trunk, slot) = (into, at);
        at.Item = this;
        prop.LetGo();
        prop.SetKinematicTrigger();
        Object.SetParent(into.Object);
        if (Object.ActiveInTree && !isThere) flight = StartRoutine(FlyTo(at));
        else Put(at.point);
    }

    /// <summary>False when it was in none.</summary>
    public bool TakeFromTrunk()
    {
        if (slot is not { } left) return false;
        bool wasThere = isInTrunk;
        CarTrunk? from = trunk;
        LeaveSlot();
        from?.Settle(left);
        Transform.LocalScale = Vector3.One;
        if (wasThere) Object.SetParent(null);
        return wasThere;
    }

    internal bool SinkTo(TrunkSlot free, TrunkSlot from)
    {
        if (slot != from) return false;
        flight?.Stop();
        (free.Item, slot) = (this, free);
        Put(free.point);
        return true;
    }

    /// <summary>Its place has moved.</summary>
    internal void LieAnew()
    {
        if (slot != null) Put(slot.point);
    }

    protected override void OnDestroyed() => LeaveSlot();

    void LeaveSlot()
    {
        flight?.Stop();
        onSeat?.Enabled = false;
        (trunk, slot, flight) = (null, null, null);
    }

    IEnumerator<Wait> FlyTo(TrunkSlot at)
    {
        (Vector3 from, Quaternion turned) = (Transform.LocalPosition, Transform.LocalRotation);
        (Vector3 to, Quaternion lying) = PlaceAt(at.point);
        // Round the fender to behind the trunk, and in over its sill; onto a seat through its back, and not through the rear window.
        Vector3 opening = trunk!.isOpenBed ? Vector3.Lerp(from, to, 0.5f) with { Y = trunk.Opening.Y } : trunk.Opening with { X = Math.Clamp(from.X, to.X - Aside, to.X + Aside) };
        Vector3 aside = opening with { X = from.X }, over = at.Seat == null ? opening with { X = to.X, Z = to.Z } : to with { Z = trunk.room.Center.Z };
        // From beside the cabin it comes in by the door.
        if (at.Seat != null && from.Z > trunk.room.Center.Z + trunk.room.Size.Z / 2) (aside, opening, over) = (from, Vector3.Lerp(from, to, 0.5f) with { Y = MathF.Max(from.Y, to.Y) }, to);
        for (float share = 0; share < 1; share += Stage.Clock.FrameSeconds / SnapTime)
        {
            Vector3 place = share < 0.5f ? Bezier.GetPosition(from, aside, opening, share * 2) : Bezier.GetPosition(opening, over, to, share * 2 - 1);
            Transform.SetLocalPose(place, Quaternion.Slerp(turned, lying, share));
            Transform.LocalScale = new Vector3(float.Lerp(1, scaleInTrunk, share));
            yield return Wait.Frame;
        }
        Put(at.point);
    }

    void Put(Transform point)
    {
        (Vector3 place, Quaternion turn) = PlaceAt(point);
        Transform.SetLocalPose(place, turn);
        Transform.LocalScale = new Vector3(scaleInTrunk);
        if (slot is not { Seat: not null }) return;
        onSeat ??= Object.Add(new SoftShade { Size = new Vector2(SizeInTrunk.X, SizeInTrunk.Z), Height = 0, Bumps = OnCushion });
        onSeat.Enabled = true;
    }

    (Vector3, Quaternion) PlaceAt(Transform point) => (point.LocalPosition + trunkPosition, point.LocalRotation * Angles.ToRotation(trunkAngles));
}
