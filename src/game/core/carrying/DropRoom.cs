namespace Kestrum;

/// <summary>
/// Where a big thing can be let go, so that it does not end up inside a car or a wall: as it is held, or drawn back a bit
/// towards whoever holds it.
/// </summary>
static class DropRoom
{
    const float Step = 0.2f, Squeeze = 0.85f, WayOfThrow = 0.8f, BeforeHisFeet = 0.3f;
    const int Steps = 8;

    static readonly LayerMask solid = LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain, Layer.CarBody, Layer.CarPart, Layer.Wheel);
    static readonly LayerMask cars = LayerMask.Of(Layer.CarBody, Layer.CarPart, Layer.Wheel);
    static readonly LayerMask bodies = LayerMask.Of(Layer.CarBody);
    static readonly LayerMask insideCars = LayerMask.Of(Layer.Interface);
    static readonly Collider[] found = new Collider[1], below = new Collider[16];

    /// <summary>In meters: from one place that he tries to the next, and to the farthest. In as many ways round him.</summary>
    const float Aside = 0.3f, Farthest = 1.8f;
    const int Ways = 8;

    /// <summary>In radians, from the middle of what he sees to its side.</summary>
    const float InView = 0.8f;

    /// <summary>In meters: what lies flat is stepped on.</summary>
    const float Flat = 0.04f;

    /// <summary>In meters: how far he reaches down, and what is left between two things.</summary>
    const float Deepest = 2, Gap = 0.02f;

    /// <summary>Things that fall into a car are hard to find again.</summary>
    public static bool IsAtCar(Physics physics, Vector3 place, Vector3 way, float length) =>
        physics.OverlapSphere(place, 0.05f, insideCars, found) > 0 || physics.Ray(place, way, length, insideCars, out _);

    /// <summary>Puts it there. True when there is even room to throw it.</summary>
    public static bool MakeFor(Entity part, Transform holder)
    {
        if (part.Object.GetInTree<MeshView>()?.Mesh is not { } mesh) return true;
        Physics physics = part.Stage.Physics;
        var what = new HitFilter(solid, WithTriggers: false, Except: part.Object);
        Transform place = part.Transform;
        Vector3 size = mesh.Bounds.Size * Squeeze, middle = place.PointToWorld(mesh.Bounds.Center), back = -holder.Forward * Step;
        for (int i = 0; i <= Steps; i++)
        {
            // Behind his back he would look for it.
            if (i > 0 && Ahead(middle + back * i, holder) < BeforeHisFeet) break;
            if (physics.OverlapBox(middle + back * i, size, place.Rotation, what, found) + physics.OverlapBox(middle + back * i, size, place.Rotation, insideCars, found) > 0 || FallsOntoThings(part.Object, middle + back * i, holder.Position.Y)) continue;
            if (IsAtCar(physics, middle + back * i, holder.Forward, 2 * WayOfThrow))
            {
                // From the side of the car it would slide under that.
                Vector3 toFeet = -holder.Forward * MathF.Max(Ahead(middle, holder) - BeforeHisFeet, 0);
                if (physics.OverlapBox(middle + toFeet, size, place.Rotation, what, found) > 0 || FallsOntoThings(part.Object, middle + toFeet, holder.Position.Y)) break;
                Put(part.Object, place.Position + toFeet);
                return false;
            }
            bool mayFly = i == 0 && !physics.BoxCast(middle, size, place.Rotation, holder.Forward, WayOfThrow, what, out _) && !FallsOntoThings(part.Object, middle + holder.Forward * WayOfThrow, holder.Position.Y);
            if (!mayFly) Put(part.Object, place.Position + back * i);
            return mayFly;
        }
        Put(part.Object, FindAround(part.Object, holder));
        return false;
    }

    /// <summary>Without a way there, on which it would hit things. Onto what lies below it is laid: a lid that fell onto a pane would get stuck in it, and both would jump across the room.</summary>
    static void Put(SceneObject thing, Vector3 place)
    {
        place.Y -= DownToThings(thing, place);
        if (thing.Get<Body>() is { } body) body.Warp(place, thing.Transform.Rotation);
        else thing.Transform.Position = place;
    }

    /// <summary>0 where there is only the floor.</summary>
    static float DownToThings(SceneObject thing, Vector3 place)
    {
        if (thing.GetInTree<MeshView>()?.Mesh is not { } mesh) return 0;
        Vector3 middle = place + thing.Transform.PointToWorld(mesh.Bounds.Center) - thing.Transform.Position;
        return thing.Stage.Physics.BoxCast(middle, mesh.Bounds.Size, thing.Transform.Rotation, -Vector3.UnitY, Deepest, new HitFilter(solid, WithTriggers: false, Except: thing), out Hit hit)
            && hit.Object.GetUpwards<Body>() is { Motion: Motion.Dynamic } ? MathF.Max(hit.Distance - Gap, 0) : 0;
    }

    static float Ahead(Vector3 place, Transform holder) => Vector3.Dot(place - holder.Position, holder.Forward);

    /// <summary>The nearest place round it where it stands in nothing and falls onto nothing: before his eyes, else beside him, and behind him only when there is no other; where it is, if there is none.</summary>
    /// <remarks>Where the whole floor is full of parts it falls onto those, and not into a car.</remarks>
    public static Vector3 FindAround(SceneObject thing, Transform holder) =>
        FindAround(thing, holder, isFull: false) ?? FindAround(thing, holder, isFull: true) ?? thing.Transform.Position;

    static Vector3? FindAround(SceneObject thing, Transform holder, bool isFull)
    {
        if (thing.GetInTree<MeshView>()?.Mesh is not { } mesh) return null;
        Physics physics = thing.Stage.Physics;
        var what = new HitFilter(solid, WithTriggers: false, Except: thing);
        Transform place = thing.Transform;
        Vector3 size = mesh.Bounds.Size * Squeeze, middle = place.PointToWorld(mesh.Bounds.Center), chest = holder.Position with { Y = middle.Y };
        (Vector3? best, float farthestRound) = (null, float.MaxValue);
        for (float far = 0; far <= Farthest; far += Aside)
            for (int i = 0; i < (far == 0 ? 1 : Ways); i++)
            {
                Vector3 aside = far * Vector3.Transform(holder.Forward, Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.Tau / Ways)), there = middle + aside;
                if (physics.OverlapBox(there, size, place.Rotation, what, found) + physics.OverlapBox(there, size, place.Rotation, insideCars, found) > 0 || FallsOntoThings(thing, there, holder.Position.Y, isFull)) continue;
                Vector3 way = there - chest;
                float ahead = Vector3.Dot(way, holder.Forward), round = way.Length() < BeforeHisFeet ? Ways : MathF.Floor(MathF.Atan2((way - ahead * holder.Forward).Length(), ahead) / InView);
                if (round >= farthestRound || physics.Ray(chest, way, way.Length(), what, out _)) continue;
                (best, farthestRound) = (place.Position + aside, round);
                if (round == 0) return best;
            }
        return best;
    }

    /// <summary>A workbench carries it. What merely lies there would stand in it, and from a car it slides.</summary>
    /// <param name="isFull">Only a car counts.</param>
    public static bool FallsOntoThings(SceneObject thing, Vector3 middle, float floor, bool isFull = false)
    {
        if (middle.Y - floor < Flat || thing.GetInTree<MeshView>()?.Mesh is not { } mesh) return false;
        Vector3 half = mesh.Bounds.Size * Squeeze / 2, size = 2 * Vector3.Abs(Vector3.Transform(half, thing.Transform.Rotation));
        float from = floor + Flat;
        (Vector3 column, size.Y) = (middle with { Y = (from + middle.Y) / 2 }, middle.Y - from);
        // Between the parts of an engine bay there are gaps.
        if (thing.Stage.Physics.OverlapBox(column, size, Quaternion.Identity, insideCars, below) > 0) return true;
        int count = thing.Stage.Physics.OverlapBox(column, size, Quaternion.Identity, new HitFilter(isFull ? bodies : solid, WithTriggers: false, Except: thing), below);
        foreach (Collider one in below.AsSpan(0, count))
            if (cars.Has(one.Object.Layer) || one.Object.GetUpwards<Body>() is { Motion: not Motion.Static }) return true;
        return false;
    }
}
