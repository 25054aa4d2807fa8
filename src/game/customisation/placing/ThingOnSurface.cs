namespace Kestrum;

/// <summary>A plate or a light: it holds anywhere on the outside, and moves along with the part it sits on.</summary>
public sealed class ThingOnSurface(CarView car, GenericHeldProp thing, CustomRaycastPosition data, SceneObject home, EPlacingTools tools) : PlacedThing(thing.Transform)
{
    const float Deepest = -0.06f, Farthest = 0.08f;

    /// <summary>In meters before a plate, and a little above it.</summary>
    static readonly Vector3 beforePlate = new(0, 0.25f, 1.3f);

    public override EPlacingTools Tools => tools;

    /// <summary>Its place can be aimed at from beside the car, but a plate is read from straight before it.</summary>
    public override Vector3? SeenFrom => thing is NumberPlateView ? Transform.DirectionToWorld(beforePlate) : null;

    public override void MoveAlong(Vector3 from, Vector3 way)
    {
        if (!car.Stage.Physics.Ray(from, way, Reach, new HitFilter(GameWorld.StrobePlacementMask, WithTriggers: false, Except: thing.Object), out Hit hit) || !(hit.Object.IsWithin(car.visibleRoot) || hit.Object.IsWithin(car.Object))) return;
        MainCarPart? part = hit.Object.GetUpwards<MainCarPart>();
        if (part is { Flags.IsInstalled: false }) return;
        SceneObject carrier = part?.Object ?? home;
        if (carrier != Transform.Object.Parent || !data.HasBeenSet)
        {
            Transform.Object.SetParent(carrier);
            (data.parentId, data.normal, data.HasBeenSet) = (part?.ID ?? "", default, true);
        }
        CustomRaycastPosition.Write(data, Transform, carrier.Transform, hit);
    }

    public override void Turn(Vector3 degrees) => Change(() => data.rotation = Wrapped((Vector3)data.rotation + degrees));
    public override void Push(float meters) => Change(() => data.normalOffset = Math.Clamp(data.normalOffset + meters, Deepest, Farthest));

    /// <summary>It stays where he moved it.</summary>
    public override void Reset() => Change(() => (data.rotation, data.normalOffset) = (default, 0));
    public override string ResetWord => "placing_straighten";

    void Change(Action change)
    {
        if (!data.HasBeenSet) BeginWhereItIs();
        change();
        CustomRaycastPosition.Write(data, Transform);
    }

    /// <summary>So far it has sat in its holder, and nobody has written down where that is.</summary>
    void BeginWhereItIs()
    {
        (data.pivotPosition, data.normal) = (Transform.LocalPosition, Vector3.Transform(Vector3.UnitZ, Transform.LocalRotation));
        data.HasBeenSet = true;
    }

    static Vector3 Wrapped(Vector3 degrees) => new(degrees.X % 360, degrees.Y % 360, degrees.Z % 360);
}
