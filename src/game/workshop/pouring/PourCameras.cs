/*
 * Hangs three cameras on the car, aimed around one tank, and switches between them so that no more
 * than one is active. Beside works out their places in the car's own space, so they move with it,
 * and sets the pose of the tank's canisterPoint on the way.
 */
namespace Kestrum;

/// <summary>Three looks at one tank: at the canister's cap, at the tank's own, and at the liquid on its way.</summary>
public sealed class PourCameras
{
    const float Aside = 0.85f, Above = 0.42f, Near = 0.5f, FieldOfView = 48;

    readonly SceneObject pour, canisterCap, tankCap;

    PourCameras(SceneObject pour, SceneObject canisterCap, SceneObject tankCap) => (this.pour, this.canisterCap, this.tankCap) = (pour, canisterCap, tankCap);

    /// <summary>They stand where a person would: before the hood, or behind the car's shoulder.</summary>
    public static PourCameras Beside(Transform car, CarLiquidTank tank)
    {
        Vector3 place = car.PointToLocal(tank.Transform.Position);
        // Signs that mirror the offsets for each side and end of the car. A tank at (-0.6, 0.8,
        // 1.5) gives -1 and 1, so beside is (-0.8, 0.92, 1.5) and the pour camera stands at
        // (-1.05, 1.34, 2.35).
        float outward = place.X < 0 ? -1 : 1, ahead = place.Z > 0 ? 1 : -1;
        // On the side of negative X the canister is turned half round, so that it mirrors the
        // other side.
        tank.canisterPoint.SetPose(tank.Transform.Position, car.Rotation * Angles.ToRotation(new Vector3(0, outward > 0 ? 0 : 180, 0)));

        Vector3 beside = place + new Vector3(outward * 0.2f, 0.12f, 0);
        return new PourCameras(
            Add("pour camera", beside + new Vector3(outward * 0.25f, Above, ahead * Aside), beside),
            Add("canister cap camera", beside + new Vector3(outward * 0.35f, Above + 0.25f, ahead * Near), beside + new Vector3(outward * 0.25f, 0.2f, 0)),
            Add("tank cap camera", place + new Vector3(outward * 0.1f, Near, ahead * Near * 0.7f), place));

        SceneObject Add(string name, Vector3 from, Vector3 to)
        {
            SceneObject made = car.Object.AddChild($"{tank.nameId} {name}");
            made.Active = false;
            made.Add(new Camera { FieldOfView = FieldOfView, Exposure = 1.25f });
            made.Transform.SetLocalPose(from, Angles.LookAlong(to - from));
            return made;
        }
    }

    public void ShowPour() => Show(pour);
    public void ShowCanisterCap() => Show(canisterCap);
    public void ShowTankCap() => Show(tankCap);
    public void Hide() => Show(null);

    void Show(SceneObject? one)
    {
        // Null equals none of the three, which is how Hide switches them all off.
        pour.Active = one == pour;
        canisterCap.Active = one == canisterCap;
        tankCap.Active = one == tankCap;
    }
}
