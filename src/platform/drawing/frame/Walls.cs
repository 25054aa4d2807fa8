using System.Numerics;

namespace Kestrum.Platform;

/// <summary>What the walls of a room hide from somebody who stands inside or outside of it.</summary>
readonly struct Walls
{
    // What hangs on the walls belongs to the room, and so does a roof whose middle is higher than they are.
    static readonly Vector3 thickness = new(0.5f, 1, 0.5f), nearDoor = new(1);

    readonly Bounds room, within;
    readonly float greatestRadius;
    readonly bool isInside, isOpen, isWithin;
    readonly Frustum opening;

    Walls(ReflectionProbe probe, in ViewPoint view)
    {
        room = new Bounds(probe.Room.Min - thickness, probe.Room.Max + thickness);
        greatestRadius = room.Size.Length() / 2;
        isInside = room.Contains(view.Position);
        within = new Bounds(probe.Room.Min - Vector3.UnitY, probe.Room.Max + Vector3.UnitY);
        isWithin = within.Contains(view.Position);
        (Vector2 From, Vector2 To) seen = default;
        foreach (Doorway doorway in probe.Doorways)
        {
            // Whoever stands in the door has it behind him already, and still sees both sides.
            if (new Bounds(doorway.Opening.Min - nearDoor, doorway.Opening.Max + nearDoor).Contains(view.Position)) greatestRadius = 0;
            if (doorway.IsShut || view.ShareOf(doorway.Opening) is not { } share) continue;
            seen = isOpen ? (Vector2.Min(seen.From, share.From), Vector2.Max(seen.To, share.To)) : share;
            isOpen = true;
        }
        if (isOpen) opening = new Frustum(view.ToClip, seen);
    }

    /// <summary>Those of the nearest room that has a door; rooms without one hide nothing.</summary>
    public static Walls Of(Drawing drawing, in ViewPoint view)
    {
        ReflectionProbe? nearest = null;
        foreach (ReflectionProbe probe in drawing.Probes)
            if (probe.Doorways.Count > 0 && (nearest == null || Vector3.DistanceSquared(probe.Transform.Position, view.Position) < Vector3.DistanceSquared(nearest.Transform.Position, view.Position)))
                nearest = probe;
        return nearest == null ? default : new Walls(nearest, view);
    }

    /// <summary>Also for whoever leans on the wall or looks in by a window.</summary>
    public bool AreBefore(Vector3 place) => isWithin != within.Contains(place);

    public bool Hide(Vector3 center, float radius)
    {
        if (greatestRadius == 0 || isInside == (room.Contains(center) && radius < greatestRadius)) return false;
        return !isOpen || !opening.Sees(center, radius);
    }
}
