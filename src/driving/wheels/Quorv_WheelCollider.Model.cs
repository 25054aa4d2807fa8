namespace Kestrum;

/// <summary>Puts what one sees of the wheel where the physics has it.</summary>
public sealed partial class Quorv_WheelCollider
{
    const string ModelPlace = "wheel ", HubPlace = "hub ", CaliperPlace = "caliper assembly ", MiddleMark = "wheel centre ";

    /// <summary>What is seen of it; found by its place when nobody says otherwise.</summary>
    [NotAuthored] public SceneObject? wheelModel;

    /// <summary>In degrees, how far it has rolled.</summary>
    [NotAuthored] public float wheelRotation;

    /// <summary>Leans the wheel, in degrees.</summary>
    public float camber;

    /// <summary>The turn one sees.</summary>
    [NotAuthored] public float AdjustedSteerAngle;

    /// <summary>Of the marks it leaves, in metres.</summary>
    public float width = 0.25f;

    SceneObject? hub, caliper;
    Pose modelRest, hubRest, caliperRest;

    /// <summary>From the middle of the wheel, as the model comes.</summary>
    readonly record struct Pose(Vector3 Offset, Quaternion Turn);

    /// <summary>Goes where the model of the car has its wheel, and takes its size.</summary>
    public void AlignWheel()
    {
        string corner = placeId.StartsWith(ModelPlace, StringComparison.Ordinal) ? placeId[ModelPlace.Length..] : placeId;
        SceneObject root = CarController!.VisibleRoot;
        if (!wheelModel.IsAlive()) wheelModel = root.FindBelow(placeId);
        hub = root.FindBelow(HubPlace + corner);
        caliper = root.FindBelow(CaliperPlace + corner);
        SceneObject? middle = root.FindBelow(MiddleMark + corner) ?? wheelModel;
        if (middle == null) return;

        Vector3 center = root.Transform.PointToLocal(middle.Transform.Position);
        Transform.SetPose(root.Transform.PointToWorld(center + Vector3.UnitY * (WheelCollider.Travel / 2)), root.Transform.Rotation);
        if (middle.Get<Extras>() is { } notes)
        {
            WheelCollider.Radius = notes.Number("radius", WheelCollider.Radius);
            width = notes.Number("width", width);
        }
        modelRest = RestOf(wheelModel, center) with { Offset = Vector3.Zero };
        hubRest = RestOf(hub, center);
        caliperRest = RestOf(caliper, center);
    }

    /// <summary>Others were put on, of the same size; none leaves what was there.</summary>
    public void Wear(SceneObject? newWheel, SceneObject? newCaliper) => (wheelModel, caliper) = (newWheel ?? wheelModel, newCaliper ?? caliper);

    internal void ShowModel(float seconds)
    {
        if (!IsOn) return;
        wheelRotation = (wheelRotation + WheelCollider.Rpm * 6 * seconds) % 360;
        ApplyRotationPlayer();
    }

    /// <summary>The pose alone, without rolling on.</summary>
    public void ApplyRotationPlayer()
    {
        AdjustedSteerAngle = CarController!.Parts?.ShownSteering is { } timesLess
            ? connectedAxle is { isSteer: true } axle ? axle.steerAngle / timesLess : 0
            : WheelCollider.SteerAngle;
        // What one sees of a car follows it later in the frame, and takes its wheels along: they are placed as seen from there.
        Transform car = CarController.Transform, visible = CarController.VisibleRoot.Transform;
        Quaternion toVisible = visible.Rotation * Quaternion.Conjugate(car.Rotation);
        Vector3 center = visible.Position + Vector3.Transform(WheelCollider.Center - car.Position, toVisible);
        Quaternion steered = toVisible * Transform.Rotation * Angles.ToRotation(new Vector3(0, AdjustedSteerAngle, 0));
        if (camber != 0) steered *= Angles.ToRotation(new Vector3(0, 0, Transform.LocalPosition.X < 0 ? -camber : camber));
        Quaternion rolled = steered * Angles.ToRotation(new Vector3(wheelRotation, 0, 0));
        Show(wheelModel, modelRest, center, rolled);
        Show(hub, hubRest, center, rolled);
        Show(caliper, caliperRest, center, steered);
    }

    internal bool Shows(SceneObject thing) => IsPartOf(thing, wheelModel) || IsPartOf(thing, hub) || IsPartOf(thing, caliper);

    static bool IsPartOf(SceneObject thing, SceneObject? whole) => whole.IsAlive() && thing.IsWithin(whole);

    static void Show(SceneObject? part, in Pose rest, Vector3 center, Quaternion turn)
    {
        if (part.IsAlive() && part.Get<ICarPart>() is not { IsInstalled: false })
            part.Transform.SetPose(center + Vector3.Transform(rest.Offset, turn), turn * rest.Turn);
    }

    Pose RestOf(SceneObject? part, Vector3 center)
    {
        if (part == null) return new Pose(Vector3.Zero, Quaternion.Identity);
        Transform car = CarController!.Transform;
        return new Pose(car.PointToLocal(part.Transform.Position) - center, Quaternion.Conjugate(car.Rotation) * part.Transform.Rotation);
    }
}
