namespace Kestrum;

/// <summary>Stands with its brakes on: whoever runs into it shoves it aside. Once he is gone, its owner parks it again.</summary>
[Needs<Body>]
public sealed class ParkedCar : Component, IContactBegin
{
    const float Kilograms = 800, Braking = 3, OwnerComesEvery = 8, FarAway = 60;
    static readonly Vector3 room = new(1.7f, 0.5f, 4), middle = new(0, 0.9f, 0);

    readonly Collider[] found = new Collider[1];
    Vector3 place;
    Quaternion turn;
    bool isShoved;

    protected override void OnCreated()
    {
        Body body = Object.Get<Body>()!;
        // It slides on its wheels, which have no colliders, and so at the height where it was parked.
        (body.Mass, body.HasGravity, body.Frozen) = (Kilograms, false, Axes.MoveY | Axes.TurnX | Axes.TurnZ);
        (body.Drag, body.TurningDrag) = (Braking, Braking);
    }

    protected override void OnStarted()
    {
        (place, turn) = (Transform.Position, Transform.Rotation);
        Object.Get<Body>()!.Sleep();
    }

    public void ContactBegin(Contact contact)
    {
        if (isShoved || contact.OtherBody == null) return;
        isShoved = true;
        StartRoutine(ParkAgain());
    }

    /// <summary>Nobody sees it, and nobody stands there.</summary>
    IEnumerator<Wait> ParkAgain()
    {
        do yield return Wait.Seconds(OwnerComesEvery);
        while (IsSeen() || Stage.Physics.OverlapBox(place + middle, room, turn, new HitFilter(LayerMask.All, WithTriggers: false, Except: Object), found) > 0);
        Body body = Object.Get<Body>()!;
        body.Warp(place, turn);
        (body.Velocity, body.TurningVelocity) = (Vector3.Zero, Vector3.Zero);
        body.Sleep();
        isShoved = false;
    }

    bool IsSeen() => Stage.Drawing.Camera is { } view && MathF.Min((view.Transform.Position - Transform.Position).XZDistance(), (view.Transform.Position - place).XZDistance()) < FarAway;
}
