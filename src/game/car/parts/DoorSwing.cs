namespace Kestrum;

/// <summary>A door's weight on its hinge, as a thing of its own that the door copies. Hood and trunk have a strut that keeps them up.</summary>
sealed class DoorSwing
{
    const float KickSpeed = 6; // radians a second

    // A harder kick would tear the hinge apart between two steps.
    const float GreatestSpeed = 7;
    const float Mass = 20, StrutStiffness = 30, StrutDamping = 3;

    // The strap in a side door: without it, a door that bounces off its stop shuts itself again.
    const float StrapStiffness = 0.4f, StrapDamping = 0.5f;

    readonly Body body;
    readonly Vector3 axis;
    readonly Quaternion closed;

    DoorSwing(Body body, Vector3 axis, Quaternion closed) => (this.body, this.axis, this.closed) = (body, axis, closed);

    /// <summary>Only about the hinge: the weight itself sags by a degree or two.</summary>
    public Quaternion LocalRotation =>
        closed * Quaternion.CreateFromAxisAngle(axis, DegreesAbout(axis, Quaternion.Conjugate(closed) * body.Transform.LocalRotation) * MathF.PI / 180);

    public static DoorSwing Hang(CarDoor door)
    {
        SceneObject carrier = door.Object.Parent ?? throw new InvalidOperationException($"{door} hangs on nothing");
        SceneObject made = carrier.AddChild($"{door.Object.Name} swing");
        made.Layer = Layer.CarPart;
        (Vector3 axis, float open) = AxisAndDegrees(Quaternion.Conjugate(door.closedAngles) * door.openAngles);
        // A crash can throw one past its stop, from where the short way back leads through the car.
        float now = WithinStops(DegreesAbout(axis, Quaternion.Conjugate(door.closedAngles) * door.Transform.LocalRotation), open);
        made.Transform.SetLocalPose(door.Transform.LocalPosition, door.closedAngles * Quaternion.CreateFromAxisAngle(axis, now * MathF.PI / 180));
        var body = made.Add(new Body { Mass = Mass, GreatestTurningSpeed = GreatestSpeed, CenterOfMass = MiddleOf(door) });
        bool hasStrut = door.doorType is EDoorType.Hood or EDoorType.Trunk;
        made.Add(new HingeJoint
        {
            Axis = axis, Limits = new Vector2(-now, open - now), Other = door.car?.GetInTree<Body>(),
            SpringAngle = open - now, SpringStiffness = hasStrut ? StrutStiffness : StrapStiffness, SpringDamping = hasStrut ? StrutDamping : StrapDamping,
        });
        return new DoorSwing(body, axis, door.closedAngles);
    }

    /// <summary>About the hinge: pushed anywhere else, it would pull at it.</summary>
    public void Kick()
    {
        Vector3 turn = body.Transform.DirectionToWorld(axis) * KickSpeed;
        body.TurningVelocity += turn;
        body.Velocity += Vector3.Cross(turn, body.WorldCenterOfMass - body.Transform.Position);
    }

    /// <summary>Something is in its way.</summary>
    public void StopAt(Quaternion localRotation)
    {
        Transform carrier = body.Object.Parent!.Transform;
        body.Shift(carrier.PointToWorld(body.Transform.LocalPosition), carrier.Rotation * localRotation);
        body.TurningVelocity = body.Object.Parent.GetUpwards<Body>()?.TurningVelocity ?? Vector3.Zero;
    }

    public void Remove() => body.Object.DestroyNow();

    static float WithinStops(float now, float open) => now < open / 2 - 180 ? open : Math.Clamp(now, 0, open);

    static Vector3 MiddleOf(CarDoor door) => door.Object.Get<MeshView>()?.Mesh?.Bounds.Center ?? default;

    static (Vector3 Axis, float Degrees) AxisAndDegrees(Quaternion turn)
    {
        if (turn.W < 0) turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        float sine = axis.Length();
        return sine < 1e-5f ? (Vector3.UnitY, 0) : (axis / sine, 2 * MathF.Atan2(sine, turn.W) * 180 / MathF.PI);
    }

    /// <summary>Between -180 and 180: a turn can be written in two ways, and the other one is a whole round away.</summary>
    static float DegreesAbout(Vector3 axis, Quaternion turn)
    {
        if (turn.W < 0) turn = -turn;
        return 2 * MathF.Atan2(Vector3.Dot(new Vector3(turn.X, turn.Y, turn.Z), axis), turn.W) * 180 / MathF.PI;
    }
}
