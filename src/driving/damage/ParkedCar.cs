namespace Kestrum;

/// <summary>Stands with its brakes on: whoever runs into it shoves it aside. Once he is gone, its owner parks it again.</summary>
[Needs<Body>]
public sealed class ParkedCar : Component, IContactBegin, IContactStay, IEveryFrame, IPhysicsStep, IPutUpAgain
{
    const float Kilograms = 450, OwnerComesEvery = 8, FarAway = 60, Near = 14, SlipsAside = 12, Pushes = 5; // km/h

    /// <summary>Lighter than it looks, it slides out of the way, and nobody loses a race to it.</summary>
    static readonly Surface slippery = new() { Friction = 0.8f };
    static readonly Vector3 room = new(1.7f, 0.5f, 4), middle = new(0, 0.9f, 0);

    readonly Collider[] found = new Collider[1];
    Body body = null!;
    Vector3 place;
    Quaternion turn;
    bool isShoved;
    Routine? owner;

    protected override void OnCreated()
    {
        body = Object.Get<Body>()!;
        body.Mass = Kilograms;
    }

    protected override void OnStarted()
    {
        (place, turn) = (Transform.Position, Transform.Rotation);
        // What is solid of it ends below the sills; it has to stand on the street.
        List<BoxCollider> solid = [];
        Object.GetInTree(solid);
        foreach (BoxCollider box in solid)
        {
            float gap = box.Transform.PointToWorld(box.Center).Y - place.Y - box.Size.Y / 2;
            box.Surface = slippery;
            (box.Center, box.Size) = (box.Center - new Vector3(0, gap / 2, 0), box.Size + new Vector3(0, gap, 0));
        }
        body.Motion = Motion.Static;
    }

    /// <summary>Far from the player it may as well be a wall, which costs nothing.</summary>
    public void EveryFrame(float seconds)
    {
        if (isShoved) return;
        bool isNear = Quorv_SceneManager.Instance.activePlayerVehicle is { IsDestroyed: false } player && (player.Transform.Position - place).XZDistance2() < Near * Near;
        if (isNear == (body.Motion == Motion.Dynamic)) return;
        body.Motion = isNear ? Motion.Dynamic : Motion.Static;
        if (isNear) body.Sleep();
    }

    public void PhysicsStep(float seconds)
    {
        if (isShoved && body.IsAwake) Balance.Keep(body, Transform.Up, seconds);
    }

    public void ContactBegin(Contact contact)
    {
        if (isShoved || contact.OtherBody == null || body.Motion != Motion.Dynamic) return;
        isShoved = true;
        owner = StartRoutine(ParkLater());
    }

    /// <summary>Across somebody's nose it would be driven along for half a race.</summary>
    public void ContactStay(Contact contact)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { IsDestroyed: false } player || contact.OtherBody != player.RB || player.speed < Pushes) return;
        Vector3 right = player.Transform.Right;
        body.AddForce(Vector3.Dot(Transform.Position - player.Transform.Position, right) < 0 ? -right * SlipsAside : right * SlipsAside, ForceKind.Acceleration);
    }

    /// <summary>At once, out of the way of whoever is brought back to the road.</summary>
    public void MakeWay()
    {
        if (!IsTaken()) PutUpAgain();
    }

    public void PutUpAgain()
    {
        if (!isShoved) return;
        owner?.Stop();
        ParkAgain();
    }

    IEnumerator<Wait> ParkLater()
    {
        do yield return Wait.Seconds(OwnerComesEvery);
        while (IsSeen() || IsTaken());
        ParkAgain();
    }

    void ParkAgain()
    {
        body.Warp(place, turn);
        (body.Velocity, body.TurningVelocity) = (Vector3.Zero, Vector3.Zero);
        isShoved = false;
    }

    bool IsTaken() => Stage.Physics.OverlapBox(place + middle, room, turn, new HitFilter(LayerMask.All, WithTriggers: false, Except: Object), found) > 0;

    bool IsSeen() => Stage.Drawing.Camera is { } view && MathF.Min((view.Transform.Position - Transform.Position).XZDistance(), (view.Transform.Position - place).XZDistance()) < FarAway;
}
