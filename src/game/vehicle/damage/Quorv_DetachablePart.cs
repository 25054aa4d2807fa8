namespace Kestrum;

public enum DetachablePartType { Hood, Trunk, Door, Bumper_F, Bumper_R, Other }

/// <summary>A part that first hangs loose and then falls off. A hood that nobody has bolted begins loose.</summary>
public sealed class Quorv_DetachablePart(MainCarPart? part, SceneObject thing, DetachablePartType type)
{
    const float LossByHit = 5;
    const float WindLifts = 55, WindTears = 95; // km/h
    const float TornIn = 1.6f;
    const float LastsSeconds = 20;

    static readonly Dictionary<string, DetachablePartType> places = new()
    {
        ["hood"] = DetachablePartType.Hood, ["trunk"] = DetachablePartType.Trunk, ["bumper front"] = DetachablePartType.Bumper_F, ["bumper back"] = DetachablePartType.Bumper_R,
        ["mirror l"] = DetachablePartType.Other, ["mirror r"] = DetachablePartType.Other, ["spoiler"] = DetachablePartType.Other,
    };

    readonly SceneObject? home = thing.Parent;
    readonly Vector3 originalLocalPosition = thing.Transform.LocalPosition;
    readonly Quaternion originalLocalRotation = thing.Transform.LocalRotation;
    readonly Extras? notes = thing.Get<Extras>();
    float lift, windSeconds;
    SceneObject? flying;

    /// <summary>Hangs loose from here on, and falls off at 0.</summary>
    public float loosePoint = 50;
    public float strength { get; private set; } = 100;
    public bool broken { get; private set; }
    public DetachablePartType partType => type;
    public SceneObject Thing => thing;

    internal static void Collect(Quorv_CarController car, List<Quorv_DetachablePart> found)
    {
        foreach ((string place, DetachablePartType type) in places)
            if (car.VisibleRoot.FindBelow(place) is { ActiveInTree: true } thing)
                found.Add(new Quorv_DetachablePart(thing.Get<MainCarPart>(), thing, type));
    }

    public void OnRepair()
    {
        if (flying.IsAlive()) flying.Destroy();
        (strength, broken, lift, windSeconds, flying) = (100, false, 0, 0, null);
        if (!thing.IsAlive()) return;
        thing.Active = true;
        thing.Transform.SetLocalPose(originalLocalPosition, originalLocalRotation);
    }

    internal void Hit(Vector3 point, float force, float radius)
    {
        if (broken || !thing.ActiveInTree) return;
        float distance = Vector3.Distance(thing.Transform.Position, point);
        if (distance < radius * 2) strength = MathF.Max(0, strength - LossByHit * 4 * force * (1 - distance / (radius * 2)));
    }

    /// <summary>Loose sheet metal rattles; wind gets below a hood, throws it up and tears it off.</summary>
    internal void Flutter(Quorv_CarController car, float seconds)
    {
        if (broken || !thing.IsAlive() || !thing.ActiveInTree) return;
        bool isLoose = strength <= loosePoint || part is { Flags.IsInstalled: true } && car.Object.Get<CarView>()?.Assembler?.IsFullInstalledPlaceID(part.PlaceID) == false;
        if (!isLoose || type == DetachablePartType.Door) return;

        float speed = type == DetachablePartType.Trunk ? MathF.Max(-car.speed * 3, 0) : MathF.Abs(car.speed);
        float wind = Math.Clamp((speed - WindLifts) / (WindTears - WindLifts), 0, 1);
        float rattle = MathF.Min(MathF.Abs(car.speed) / 40, 1) * (0.03f + 0.05f * MathF.Sin((float)car.Stage.Clock.Seconds * 31));
        lift = Smooth.Ease(lift, wind + rattle, 5, seconds);
        if (notes?.Has("hinge") == true)
            thing.Transform.LocalRotation = originalLocalRotation * Quaternion.CreateFromAxisAngle(notes.Axis("hinge"), notes.Number("open") * lift * (MathF.PI / 180));
        else thing.Transform.LocalPosition = originalLocalPosition - Vector3.UnitY * (MathF.Abs(lift) * 0.15f);

        windSeconds = wind >= 1 ? windSeconds + seconds : 0;
        if (strength <= 0 || windSeconds > TornIn) FlyOff(car);
    }

    /// <summary>The player can pick up what belongs to his car; of others only a copy flies.</summary>
    void FlyOff(Quorv_CarController car)
    {
        broken = true;
        Vector3 velocity = car.RB.Velocity * 0.7f + car.Transform.Up * (2 + 3 * lift) - car.Transform.Forward * 2;
        if (part != null && car.Object.Get<CarView>()?.Assembler is { } assembler)
        {
            assembler.BreakOffCarPart(part, velocity);
            return;
        }
        flying = thing.Copy();
        flying.Transform.SetPose(thing.Transform.Position + car.Transform.Up * 0.15f, thing.Transform.Rotation);
        flying.Layer = Layer.BrokenPart;
        if (thing.GetInTree<MeshView>()?.Mesh is { } mesh) flying.Add(new MeshCollider { Mesh = mesh.Solid, IsConvex = true });
        var loose = flying.Add(new Body { Mass = 14, IsFast = true, Drag = 0.4f });
        loose.Ignore(car.RB);
        loose.Velocity = velocity;
        loose.TurningVelocity = car.Transform.Right * -5;
        thing.Active = false;
        car.Stage.Tasks.Forget(Vanish(car.Stage, flying));
    }

    static async Task Vanish(Stage stage, SceneObject thing)
    {
        await stage.Tasks.Delay((int)(LastsSeconds * 1000), CancellationToken.None);
        if (thing.IsAlive()) thing.Destroy();
    }
}
