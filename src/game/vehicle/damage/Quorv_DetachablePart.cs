namespace Kestrum;

public enum DetachablePartType { Hood, Trunk, Door, Bumper_F, Bumper_R, Other }

/// <summary>A part that first hangs loose and then falls off. One that nobody has bolted begins loose.</summary>
public sealed class Quorv_DetachablePart(CarView? owner, MainCarPart? part, SceneObject thing, DetachablePartType type)
{
    const float LossByHit = 5, LossByKnock = 0.12f;
    const float LossInWind = 0.9f, StrongWind = 60; // a second for each km/h above that
    const float LossOnRoad = 9; // a second, for what scrapes along
    const float HardKnock = 2; // radians a second

    static readonly Dictionary<string, DetachablePartType> places = new()
    {
        ["hood"] = DetachablePartType.Hood, ["trunk"] = DetachablePartType.Trunk, ["bumper front"] = DetachablePartType.Bumper_F, ["bumper back"] = DetachablePartType.Bumper_R,
        ["door fl"] = DetachablePartType.Door, ["door fr"] = DetachablePartType.Door, ["door rl"] = DetachablePartType.Door, ["door rr"] = DetachablePartType.Door,
        ["mirror l"] = DetachablePartType.Other, ["mirror r"] = DetachablePartType.Other, ["spoiler"] = DetachablePartType.Other,
    };

    readonly Vector3 originalLocalPosition = thing.Transform.LocalPosition;
    readonly Quaternion originalLocalRotation = thing.Transform.LocalRotation;
    Vector3 lastHit = thing.Transform.Position;
    LooseSwing? swing;
    SceneObject? flying;

    /// <summary>Hangs loose from here on, and falls off at 0.</summary>
    public float loosePoint = 50;

    /// <summary>Lies on the road for so long, unless the player can pick it up.</summary>
    public float deactiveAfterSeconds = 5;

    public float strength { get; private set; } = 100;
    public bool broken { get; private set; }
    public DetachablePartType partType => type;
    public SceneObject Thing => thing;

    // Without all its bolts it rattles from the start; one that lies in the workshop does not.
    bool IsLoose => part == null ? strength <= loosePoint
        : part.Flags.IsInstalled && (strength <= loosePoint || owner?.Assembler?.IsFullInstalledPlaceID(part.PlaceID) == false);

    internal static void Collect(Quorv_CarController car, List<Quorv_DetachablePart> found)
    {
        CarView? owner = car.Object.Get<CarView>();
        foreach ((string place, DetachablePartType type) in places)
            if (car.VisibleRoot.FindBelow(place) is { ActiveInTree: true } thing)
                found.Add(new Quorv_DetachablePart(owner, thing.Get<MainCarPart>(), thing, type));
    }

    public void OnRepair()
    {
        if (flying.IsAlive()) flying.Destroy();
        (strength, broken, swing, flying) = (100, false, null, null);
        if (!thing.IsAlive()) return;
        if (part == null) thing.Active = true;
        if (part is not { Flags.IsInstalled: false }) thing.Transform.SetLocalPose(originalLocalPosition, originalLocalRotation);
    }

    internal void Hit(Vector3 point, float force, float radius)
    {
        if (broken || !thing.ActiveInTree || thing.GetInTree<MeshView>() is not { Mesh: { } mesh } view) return;
        float distance = Vector3.Distance(view.Transform.PointToWorld(mesh.Bounds.ClosestPoint(view.Transform.PointToLocal(point))), point);
        if (distance >= radius) return;
        strength = MathF.Max(0, strength - LossByHit * force * (1 - distance / radius));
        lastHit = point;
    }

    /// <summary>Pull is what its weight and the moves of the car do to it.</summary>
    internal void Swing(Quorv_CarController car, Vector3 pull, float seconds)
    {
        if (broken && part is { Flags.IsInstalled: true }) (strength, broken, swing) = (100, false, null); // somebody has fitted it again
        if (broken || !thing.IsAlive() || !thing.ActiveInTree || !IsLoose) return;
        swing ??= LooseSwing.Of(thing, type, lastHit);
        float knock = swing.Step(pull, -car.RB.Velocity, seconds), speed = MathF.Abs(car.speed);
        if (knock > HardKnock)
        {
            strength -= knock * knock * LossByKnock;
            car.Audio?.Rattle(knock / 12);
        }
        if (swing.IsAtEnd && type is DetachablePartType.Bumper_F or DetachablePartType.Bumper_R)
        {
            if (speed > 15) car.Particles?.Scrape(swing.FreeEnd);
            strength -= LossOnRoad * MathF.Min(speed / 50, 1) * seconds;
        }
        else if (swing.IsAtEnd) strength -= MathF.Max(speed - StrongWind, 0) * LossInWind * seconds;
        if (strength <= 0) FlyOff(car);
    }

    void FlyOff(Quorv_CarController car)
    {
        broken = true;
        car.Audio?.Rattle(1);
        flying = ThrownPart.Throw(car, thing, car.RB.Velocity * 0.8f + swing!.Velocity, swing.Turning, deactiveAfterSeconds);
    }
}
