/*
 * Looks under a parked car every 0.4 seconds and moves loose things that have come to rest there
 * to a free spot beside it. EveryFrame collects the candidates, IsLoose and IsHidden sort out what
 * may stay, and BringOut finds the spot and puts the thing there. It rests while somebody drives,
 * the engine runs or the car's protecting collider is off.
 */
namespace Kestrum;

/// <summary>What fell or rolled under a car that stands on the ground comes out beside it: nobody could see or reach it there.</summary>
public sealed class BelowCar : Component, IEveryFrame
{
    const float Pause = 0.4f, Slow = 0.15f, Gap = 0.12f, AboveFloor = 0.02f, Squeeze = 0.9f;

    static readonly LayerMask things = LayerMask.Of(Layer.Default, Layer.CarPart, Layer.BrokenPart);
    static readonly LayerMask solid = LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain, Layer.CarBody, Layer.CarPart, Layer.Wheel);

    // Along the car, in meters: a post of the lift may stand right beside the thing.
    static readonly float[] aside = [0, 0.4f, -0.4f, 0.8f, -0.8f, 1.2f, -1.2f, 1.8f, -1.8f];

    [Handed] readonly IWithHero world = null!;

    /// <summary>
    /// Kept between looks, so that none allocates. One slot is enough for the second, which only
    /// tells whether a spot is taken.
    /// </summary>
    readonly Collider[] found = new Collider[128], inTheWay = new Collider[1];
    CarView car = null!;
    float untilLook;

    public static void Hang(CarModel car) => car.Root.Add(new BelowCar { car = car.View });

    public void EveryFrame(float seconds)
    {
        if ((untilLook -= seconds) > 0) return;
        untilLook = Pause;
        if (car.protectCollider is not { } room || !room.Object.ActiveInTree || car.Seats.HasDriver || car.State.engineRunning) return;
        // The space from the origin of the collider's transform up to the underside of its box. A
        // center at 0.8 and a size of 1.2 leave 0.2, so the box searched is 0.2 high around 0.1.
        float height = room.Center.Y - room.Size.Y / 2;
        Transform at = room.Transform;
        int count = Stage.Physics.OverlapBox(at.PointToWorld(room.Center with { Y = height / 2 }), room.Size with { Y = height }, at.Rotation, new HitFilter(things, WithTriggers: false), found);
        foreach (Collider one in found.AsSpan(0, count))
            if (one.Body is { Motion: Motion.Dynamic } body && body.Velocity.Length() < Slow && IsLoose(body.Object) && IsHidden(one.Bounds, room)) BringOut(body, one.Bounds, room);
    }

    static bool IsLoose(SceneObject thing) =>
        thing.Get<MainCarPart>() is { Flags: { IsInstalled: false, IsHeld: false } } || thing.Get<Entity>() != null && thing.Get<PlaceableProp>() is { isHeld: false };

    /// <summary>Nothing of it to speak of looks out.</summary>
    static bool IsHidden(Bounds thing, BoxCollider room)
    {
        // Half the radius is added, so a little may look out. A thing 0.4 wide adds 0.1, and under
        // a room 1.8 wide its center must be less than 0.8 from the middle. Height does not count.
        Vector3 place = Vector3.Abs(room.Transform.PointToLocal(thing.Center) - room.Center) + new Vector3(Radius(thing) / 2);
        return place.X < room.Size.X / 2 && place.Z < room.Size.Z / 2;
    }

    /// <summary>To the side on which the player is.</summary>
    void BringOut(Body body, Bounds thing, BoxCollider room)
    {
        Transform at = room.Transform;
        Vector3 place = at.PointToLocal(thing.Center);
        float radius = Radius(thing), side = world.hero is { } hero && at.PointToLocal(hero.Transform.Position).X < room.Center.X ? -1 : 1;
        Vector3 best = default;
        // All nine shifts on the player's side come first, then the same nine on the other.
        for (int i = 0; i < 2 * aside.Length; i++)
        {
            float x = room.Center.X + (i < aside.Length ? side : -side) * (room.Size.X / 2 + radius + Gap);
            Vector3 free = at.PointToWorld(new Vector3(x, place.Y, place.Z + aside[i % aside.Length])) + Vector3.UnitY * AboveFloor;
            // If every spot is taken, the thing still comes out, to the first one.
            if (i == 0) best = free;
            // Ground is solid too, so the box is lifted a little more and shrunk by a tenth;
            // otherwise merely touching the floor would rule out a spot.
            if (Stage.Physics.OverlapBox(free + Vector3.UnitY * AboveFloor, thing.Size * Squeeze, Quaternion.Identity, new HitFilter(solid, WithTriggers: false, Except: body.Object), inTheWay) > 0) continue;
            best = free;
            break;
        }
        // Moves by the difference of the centers, since the origin of a body need not be in its
        // middle.
        body.Warp(body.Transform.Position + best - thing.Center, body.Transform.Rotation);
        body.Velocity = body.TurningVelocity = default;
    }

    static float Radius(Bounds thing) => MathF.Max(thing.Size.X, thing.Size.Z) / 2;
}
