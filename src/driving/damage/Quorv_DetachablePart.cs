namespace Kestrum;

/// <summary>
/// A hard hit leaves a part on its last bolts, where it rattles but stays; only another one tears it off. One that nobody has
/// bolted begins loose.
/// </summary>
public sealed class Quorv_DetachablePart(DetachablePartConfig config, ICarParts? owner, ICarPart? part, SceneObject thing)
{
    const float LossByHit = 5, LossByKnock = 0.12f;
    const float Stands = 6; // of a hit's force: kerbs, rivals that rub along, and a wall at 25 km/h
    const float LastBolt = 20; // of its strength: from there on wind and road take it
    const float BoltsGive = 15; // before it hangs
    const float LossInWind = 0.9f, StrongWind = 60; // a second for each km/h above that
    const float LossOnRoad = 9; // a second, for what scrapes along
    const float Shut = 0.9999f; // the cosine of half the angle to that
    const float HardKnock = 2; // radians a second
    const float JumpsBy = 1.7f, HighestJump = 6; // radians a second for each unit of force, and at most
    const float LastPull = 4500; // newton seconds: felt at the wheel, though it weighs little
    const float LidsLeapUp = 4, LidsLeapAside = 3.5f; // m/s

    readonly Vector3 originalLocalPosition = thing.Transform.LocalPosition;
    readonly Quaternion originalLocalRotation = thing.Transform.LocalRotation;
    Vector3 lastHit = thing.Transform.Position;
    LooseSwing? swing;
    SceneObject? flying;
    bool jumps;

    public float strength { get; private set; } = config.strength;
    public bool broken { get; private set; }
    public DetachablePartType partType => config.partType;
    public SceneObject Thing => thing;

    // Without any bolt it rattles from the start; one that lies in the workshop does not.
    bool IsLoose => part == null ? strength <= config.loosePoint
        : part.IsInstalled && (strength <= config.loosePoint || owner?.IsHeld(part.PlaceID) == false);

    bool HangsFree => strength <= LastBolt || part != null && owner?.IsHeld(part.PlaceID) == false;

    internal bool IsAjar => thing.IsAlive() && thing.Parent != null && MathF.Abs(Quaternion.Dot(thing.Transform.LocalRotation, originalLocalRotation)) < Shut;
    internal Matrix4x4 ToWorldWhenShut => Matrix4x4.CreateFromQuaternion(originalLocalRotation) * Matrix4x4.CreateTranslation(originalLocalPosition) * thing.Parent!.Transform.ToWorld;

    internal static void Collect(IEnumerable<DetachablePartConfig> configs, Quorv_CarController car, List<Quorv_DetachablePart> found)
    {
        ICarParts? owner = car.Parts;
        foreach (DetachablePartConfig config in configs)
            if (car.VisibleRoot.FindBelow(config.place) is { ActiveInTree: true } thing)
                found.Add(new Quorv_DetachablePart(config, owner, thing.Get<ICarPart>(), thing));
    }

    public void OnRepair()
    {
        if (flying.IsAlive()) flying.Destroy();
        // What stands open was opened by somebody.
        bool hangs = swing != null || broken;
        (strength, broken, swing, flying, jumps) = (config.strength, false, null, null, false);
        if (!thing.IsAlive()) return;
        if (part == null) thing.Active = true;
        if (hangs && part is not { IsInstalled: false }) thing.Transform.SetLocalPose(originalLocalPosition, originalLocalRotation);
    }

    internal void Hit(Vector3 point, float force, float radius)
    {
        if (broken || !thing.ActiveInTree || thing.GetInTree<MeshView>() is not { Mesh: { } mesh } view) return;
        float distance = Vector3.Distance(view.Transform.PointToWorld(mesh.Bounds.ClosestPoint(view.Transform.PointToLocal(point))), point);
        float harm = force * (1 - distance / radius) - Stands;
        if (distance >= radius || harm <= 0) return;
        strength = MathF.Max(0, strength - LossByHit * harm);
        lastHit = point;
        if (part != null && strength <= config.loosePoint + BoltsGive) owner?.ShakeLoose(part.PlaceID);
    }

    /// <summary>Latches give for a moment: lids fly up and fall shut again, which one sees from behind and from the seat.</summary>
    internal void Jump(float force)
    {
        if (broken || jumps || IsLoose || part is { IsInstalled: false }) return;
        if (!thing.IsAlive() || !thing.ActiveInTree || IsAjar) return;
        (jumps, swing) = (true, LooseSwing.Of(thing, config, lastHit));
        swing.Open(MathF.Min(force * JumpsBy, HighestJump));
    }

    /// <summary>Pull is what its weight and the moves of the car do to it.</summary>
    internal void Swing(Quorv_CarController car, Vector3 pull, float seconds)
    {
        if (broken && part is { IsInstalled: true }) (strength, broken, swing, jumps) = (config.strength, false, null, false); // somebody has fitted it again
        if (broken || !thing.IsAlive() || !thing.ActiveInTree) return;
        if (!IsLoose)
        {
            if (jumps && part is not { IsInstalled: false }) FallShut(car, pull, seconds);
            return;
        }
        if (swing == null) car.Audio?.Rattle(1); // its bolts have given way
        swing ??= LooseSwing.Of(thing, config, lastHit);
        if (part != null && config.isDetachable) owner?.TellOfLoose(part.PlaceID);
        float knock = swing.Step(pull, -car.RB.Velocity, config.addTorqueAfterLoose, seconds, isHeld: !HangsFree), speed = MathF.Abs(car.speed);
        if (knock > HardKnock) car.Audio?.Rattle(knock / 12);
        if (!HangsFree) return;
        if (knock > HardKnock) strength -= knock * knock * LossByKnock;
        if (swing.IsAtEnd && partType is DetachablePartType.Bumper_F or DetachablePartType.Bumper_R)
        {
            if (speed > 15) car.Particles?.Scrape(swing.FreeEnd);
            strength -= LossOnRoad * MathF.Min(speed / 50, 1) * seconds;
        }
        else if (swing.IsAtEnd) strength -= MathF.Max(speed - StrongWind, 0) * LossInWind * seconds;
        strength = MathF.Max(strength, 0);
        if (config.isDetachable && strength <= config.detachPoint) FlyOff(car);
    }

    void FallShut(Quorv_CarController car, Vector3 pull, float seconds)
    {
        float knock = swing!.Step(pull, -car.RB.Velocity, Vector3.Zero, seconds);
        if (knock > HardKnock) car.Audio?.Rattle(knock / 6);
        if (swing.IsShut) (jumps, swing) = (false, null);
    }

    void FlyOff(Quorv_CarController car)
    {
        broken = true;
        car.Audio?.TearOff();
        Vector3 away = thing.Transform.Position - car.Transform.Position;
        if (away != Vector3.Zero) Quorv_Events.Event_OnQuorvBraked(car, Vector3.Normalize(away) * -LastPull);
        flying = ThrownPart.Throw(car, thing, car.RB.Velocity * 0.8f + swing!.Velocity + Leap(car.Transform), swing.Turning, config.deactiveAfterSeconds);
    }

    /// <summary>After a crash a lid would come down where it was, and ride along before the driver's eyes.</summary>
    Vector3 Leap(Transform car) => partType is not (DetachablePartType.Hood or DetachablePartType.Trunk) ? default
        : car.Up * LidsLeapUp + car.Right * (car.PointToLocal(lastHit).X > 0 ? -LidsLeapAside : LidsLeapAside);
}
