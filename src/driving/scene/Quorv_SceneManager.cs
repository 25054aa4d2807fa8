namespace Kestrum;

/// <summary>Knows all cars of the scene, which of them the player drives, and what lies under their wheels.</summary>
public sealed partial class Quorv_SceneManager : Quorv_Singleton<Quorv_SceneManager>, IEveryFrame
{
    const float Drop = 0.2f; // metres: the road is not quite as even as the places on it
    const float Above = 1.5f; // metres, from where it looks for the ground
    static readonly Vector3 besideSeams = new(0.013f, 0, 0.017f); // a ray right down a seam of the ground finds none
    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    // In metres: nearer ones go first, for only a few can be followed. From farther away nobody sees their edges.
    const float ReadsPlate = 40, InSight = 90;
    const float Moves = 0.1f; // m/s

    // In metres from a car's place, which is on the road: that goes another way.
    static readonly Bounds driven = new(new Vector3(-1.2f, 0.12f, -3), new Vector3(1.2f, 2.2f, 3));

    [NotAuthored] public Quorv_CarController? activePlayerVehicle;
    [NotAuthored] public Quorv_CarController? lastActivePlayerVehicle;

    /// <summary>Each new car becomes the player's. Traffic would take his place, so scenes with one car only.</summary>
    public bool registerLastVehicleAsPlayer;

    /// <summary>For scenes in which the player also walks: dials without a car tell nothing.</summary>
    public bool disableUIWhenNoPlayerVehicle;
    [NotAuthored] public Quorv_Camera? activePlayerCamera;
    [NotAuthored] public Quorv_UIManager? activePlayerCanvas;
    [NotAuthored] public readonly List<Quorv_CarController> allVehicles = [];

    [field: ThreadStatic] public static event Action? OnBehaviorChanged;
    [field: ThreadStatic] public static event Action? OnVehicleChanged;

    /// <summary>All cars take on another way of driving.</summary>
    public static void SetBehavior(int behaviorIndex)
    {
        Quorv_Settings.Instance.overrideBehavior = true;
        Quorv_Settings.Instance.behaviorSelectedIndex = behaviorIndex;
        OnBehaviorChanged?.Invoke();
    }

    public void RegisterPlayer(Quorv_CarController vehicle)
    {
        activePlayerVehicle = vehicle;
        if (activePlayerCamera.IsAlive()) activePlayerCamera.SetTarget(vehicle);
    }

    public void RegisterPlayer(Quorv_CarController vehicle, bool isControllable)
    {
        RegisterPlayer(vehicle);
        vehicle.SetCanControl(isControllable);
    }

    public void RegisterPlayer(Quorv_CarController vehicle, bool isControllable, bool engineState)
    {
        RegisterPlayer(vehicle, isControllable);
        vehicle.SetEngine(engineState);
    }

    public void DeRegisterPlayer()
    {
        activePlayerVehicle?.SetCanControl(false);
        activePlayerVehicle = null;
        if (activePlayerCamera.IsAlive()) activePlayerCamera.RemoveTarget();
    }

    public void ChangeCamera()
    {
        if (activePlayerCamera.IsAlive()) activePlayerCamera.ChangeCamera();
    }

    public void Transport(Vector3 position, Quaternion rotation) => Transport(activePlayerVehicle, position, rotation);

    /// <summary>Puts a car somewhere else, at rest.</summary>
    public void Transport(Quorv_CarController? vehicle, Vector3 position, Quaternion rotation)
    {
        if (!vehicle.IsAlive()) return;
        vehicle.RB.Velocity = vehicle.RB.TurningVelocity = Vector3.Zero;
        vehicle.RB.Warp(position, rotation);
        vehicle.ForgetCrash();
        if (vehicle.OtherAddonsManager?.TrailerAttacher is { attachedTrailer: { } trailer } hitch && trailer.carController == vehicle) trailer.FollowTo(hitch.Transform.Position, rotation);
        foreach (Quorv_WheelCollider wheel in vehicle.AllWheelColliders)
        {
            wheel.WheelCollider.MotorTorque = 0;
            wheel.WheelCollider.SetRpm(0);
        }
    }

    /// <summary>On its wheels, whatever way the ground slopes. A parked car falls onto none by itself.</summary>
    public void PutDown(Quorv_CarController vehicle, Vector3 position, Quaternion rotation)
    {
        if (vehicle.RB.Motion == Motion.Dynamic) position += Vector3.UnitY * Drop;
        else (position, rotation) = OnGround(vehicle, position, rotation);
        Transport(vehicle, position, rotation);
    }

    (Vector3 Position, Quaternion Rotation) OnGround(Quorv_CarController vehicle, Vector3 position, Quaternion rotation)
    {
        (Vector3 front, Vector3 rear, Vector3 left, Vector3 right) = (default, default, default, default);
        foreach (Quorv_WheelCollider wheel in vehicle.AllWheelColliders)
        {
            Vector3 place = vehicle.Transform.PointToLocal(wheel.Transform.Position) with { Y = 0 }, foot = position + Vector3.Transform(place, rotation);
            if (Stage.Physics.Ray(foot + besideSeams + Vector3.UnitY * Above, -Vector3.UnitY, 2 * Above, ground with { Except = vehicle.Object }, out Hit hit)) foot.Y = hit.Point.Y;
            if (place.Z > 0) front += foot;
            else rear += foot;
            if (place.X > 0) right += foot;
            else left += foot;
        }
        Vector3 up = Vector3.Normalize(Vector3.Cross(front - rear, right - left)), upBefore = Vector3.Transform(Vector3.UnitY, rotation);
        // Its place is not quite in the middle between its wheels.
        Vector3 middle = (front + rear) / vehicle.AllWheelColliders.Count, away = position - middle;
        position.Y = middle.Y - (away.X * up.X + away.Z * up.Z) / up.Y;
        return (position, Quaternion.Normalize(new Quaternion(Vector3.Cross(upBefore, up), 1 + Vector3.Dot(upBefore, up))) * rotation);
    }

    protected override void OnCreated()
    {
        Quorv_Events.OnQuorvSpawned += OnSpawned;
        Quorv_Events.OnQuorvDestroyed += OnGone;
        Quorv_Events.OnQuorvCameraSpawned += OnCameraSpawned;
        Quorv_Events.OnQuorvUISpawned += OnDisplaySpawned;
    }

    protected override void OnDestroyed()
    {
        Quorv_Events.OnQuorvSpawned -= OnSpawned;
        Quorv_Events.OnQuorvDestroyed -= OnGone;
        Quorv_Events.OnQuorvCameraSpawned -= OnCameraSpawned;
        Quorv_Events.OnQuorvUISpawned -= OnDisplaySpawned;
        Stage.Drawing.Companions.Clear();
    }

    public void EveryFrame(float seconds)
    {
        List<(Transform, Bounds)> companions = Stage.Drawing.Companions;
        companions.Clear();
        if (activePlayerVehicle.IsAlive()) companions.Add((activePlayerVehicle.VisibleRoot.Transform, driven));
        if (Stage.Drawing.Camera is { Transform.Position: var eye })
        {
            AddOthers(companions, eye, 0, ReadsPlate);
            AddOthers(companions, eye, ReadsPlate, InSight);
        }
        if (!activePlayerVehicle.IsAlive()) return;
        if (activePlayerVehicle != lastActivePlayerVehicle) OnVehicleChanged?.Invoke();
        lastActivePlayerVehicle = activePlayerVehicle;
    }

    /// <summary>Also for whoever stands beside the road.</summary>
    void AddOthers(List<(Transform, Bounds)> companions, Vector3 eye, float from, float to)
    {
        foreach (Quorv_CarController car in allVehicles)
            if (car != activePlayerVehicle && car.IsAlive() && car.Object.ActiveInTree && car.RB.Velocity.LengthSquared() > Moves * Moves && Vector3.Distance(car.Transform.Position, eye) is var away && away >= from && away < to)
                companions.Add((car.VisibleRoot.Transform, driven));
    }

    void OnSpawned(Quorv_CarController car)
    {
        if (!allVehicles.Contains(car)) allVehicles.Add(car);
        _ = Quorv_SkidmarksManager.Instance; // in the middle of the first slide it would come too late
        if (registerLastVehicleAsPlayer) RegisterPlayer(car);
    }

    void OnCameraSpawned(Quorv_Camera camera) => activePlayerCamera = camera;
    void OnDisplaySpawned(Quorv_UIManager display) => activePlayerCanvas = display;
    void OnGone(Quorv_CarController car) => allVehicles.Remove(car);
}
