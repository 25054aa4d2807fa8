namespace Kestrum;

/// <summary>A trailer. It stands on its leg with its brake on, or follows a car.</summary>
[Needs<Body>, Needs<FreeJoint>]
public sealed class Quorv_TruckTrailer : Component, IPhysicsStep, IEveryFrame
{
    const float Rests = 1; // seconds, so that one press never does two things
    const float ParkingBrake = 5000, OverrunBrake = 700; // without the second one it would come round the car at each hard braking

    public List<TrailerWheel> trailerWheels = [];

    /// <summary>Stands on the ground while no car carries the drawbar.</summary>
    public SceneObject? legs;
    public Quorv_TrailerAttacher attacher = null!;

    float timer;

    public event Action<Quorv_TruckTrailer>? onAttached, onDetached;

    /// <summary>Which tows it.</summary>
    [NotAuthored] public Quorv_CarController? carController { get; private set; }

    public bool attached => carController.IsAlive();
    public Body rigid => field ??= Object.Get<Body>()!;
    FreeJoint joint => field ??= Object.Get<FreeJoint>()!;

    /// <summary>Its id for who asks for it.</summary>
    public string NameId() => Object.Name;

    /// <summary>False so soon after the last time.</summary>
    public bool AttachTrailer(Quorv_CarController vehicle)
    {
        if (timer > 0) return false;
        (carController, timer) = (vehicle, Rests);
        joint.Other = vehicle.RB;
        joint.Enabled = true;
        legs?.Active = false;
        rigid.Motion = Motion.Dynamic;
        Frame();
        onAttached?.Invoke(this);
        return true;
    }

    public void DetachTrailer()
    {
        if (carController == null) return;
        (carController, timer) = (null, Rests);
        joint.Enabled = false;
        joint.Other = null;
        legs?.Active = true;
        Frame();
        onDetached?.Invoke(this);
    }

    /// <summary>With the end of its drawbar at that point.</summary>
    public void PutHitchAt(Vector3 point, Quaternion rotation)
    {
        rigid.Velocity = rigid.TurningVelocity = Vector3.Zero;
        rigid.Shift(point - Vector3.Transform(Transform.PointToLocal(attacher.Transform.Position), rotation), rotation);
    }

    /// <summary>Its car was put somewhere else.</summary>
    internal void FollowTo(Vector3 hitch, Quaternion rotation)
    {
        rigid.Velocity = rigid.TurningVelocity = Vector3.Zero;
        rigid.Warp(hitch - Vector3.Transform(Transform.PointToLocal(attacher.Transform.Position), rotation), rotation);
    }

    public void PhysicsStep(float seconds)
    {
        // A car that is gone has let go of it.
        if (carController != null && !attached) DetachTrailer();
        foreach (TrailerWheel wheel in trailerWheels)
            (wheel.wheelCollider.MotorTorque, wheel.wheelCollider.BrakeTorque) = attached ? (carController!.throttleInput_V, carController.brakeInput_V * OverrunBrake) : (0f, ParkingBrake);
    }

    public void EveryFrame(float seconds)
    {
        timer = MathF.Max(timer - seconds, 0);
        if (!rigid.IsAwake) return;
        foreach (TrailerWheel wheel in trailerWheels) wheel.Show(seconds);
    }

    protected override void OnCreated() => joint.Enabled = false;

    /// <summary>The view from behind makes room for it, or comes near again.</summary>
    internal static void Frame()
    {
        if (Quorv_SceneManager.Instance.activePlayerCamera is { TPSAutoFocus: true } camera && camera.IsAlive()) camera.AutoFocus();
    }
}
