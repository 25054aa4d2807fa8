namespace Kestrum;

/// <summary>Three looks at one tank: at the canister's cap, at the tank's own, and at the liquid on its way.</summary>
public sealed class PourCameras
{
    const float FieldOfView = 42;

    // From what they look at: away from the car, up, and along the car to the side that is open.
    static readonly Vector3 atCanisterCap = new(0.12f, 0.3f, 0.5f), atTankCap = new(0.1f, 0.42f, 0.34f), atStream = new(0.2f, 0.3f, 0.95f);

    /// <summary>The canister stands outward of the opening; this is about the middle of both.</summary>
    static readonly Vector3 betweenBoth = new(0.14f, 0.12f, 0);

    /// <summary>Beside the picture, for what waits in his left hand meanwhile: over the fender it would stick in that.</summary>
    static readonly Vector3 inLeftHand = new(-0.5f, -0.4f, 0.3f);

    readonly Transform car;
    readonly Vector3 sides;
    readonly SceneObject pour, canisterCap, tankCap;

    PourCameras(Transform car, CarLiquidTank tank)
    {
        this.car = car;
        Vector3 place = car.PointToLocal(tank.Transform.Position);
        sides = new Vector3(place.X < 0 ? -1 : 1, 1, place.Z > 0 ? 1 : -1);
        tank.canisterPoint.SetPose(tank.Transform.Position, car.Rotation * Angles.ToRotation(new Vector3(0, sides.X > 0 ? 0 : 180, 0)));
        (pour, canisterCap, tankCap) = (Add("pour camera"), Add("canister cap camera"), Add("tank cap camera"));

        SceneObject Add(string name)
        {
            SceneObject made = car.Object.AddChild($"{tank.nameId} {name}");
            made.Active = false;
            made.Add(new VirtualCamera { FieldOfView = FieldOfView });
            return made;
        }
    }

    /// <summary>They stand where a person would: before the hood, or behind the car's shoulder.</summary>
    public static PourCameras Beside(Transform car, CarLiquidTank tank) => new(car, tank);

    public void ShowPour(Vector3 opening) => Show(pour, car.PointToLocal(opening) + betweenBoth * sides, atStream);
    public void ShowCanisterCap(Vector3 cap) => Show(canisterCap, car.PointToLocal(cap), atCanisterCap);

    /// <summary>Tells where the canister is out of the way.</summary>
    public Vector3 ShowTankCap(Vector3 cap)
    {
        Show(tankCap, car.PointToLocal(cap), atTankCap);
        return tankCap.Transform.PointToWorld(inLeftHand);
    }

    public void Hide() => Switch(null);

    void Show(SceneObject one, Vector3 to, Vector3 from)
    {
        one.Transform.SetLocalPose(to + from * sides, Angles.LookAlong(-from * sides));
        Switch(one);
    }

    void Switch(SceneObject? one)
    {
        pour.Active = one == pour;
        canisterCap.Active = one == canisterCap;
        tankCap.Active = one == tankCap;
    }
}
