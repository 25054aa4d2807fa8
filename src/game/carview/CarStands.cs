namespace Kestrum;

/// <summary>Away from the lift's arms, a corner without its wheel rests on a stand. Where a car gets its looks, there is no lift.</summary>
public sealed class CarStands : Component, IEveryFrame
{
    public const string Stand = "workshop/props/axle_stand";

    /// <summary>In meters: as it was made, from the wheel towards the middle of the car, and off the arms.</summary>
    const float Height = 0.3f, Inward = 0.2f, Along = 0.5f, OffLift = 0.5f;
    const float Pause = 0.25f, Lowest = 0.05f;

    readonly SceneObject?[] stands = new SceneObject?[CarAssembler.WheelsList.Length];
    CarView car = null!;
    MeshView? underside;
    float untilLook;

    public static void Hang(CarModel car) => car.Root.Add(new CarStands { car = car.View, underside = car.Find("base")?.Get<MeshView>() });

    public void EveryFrame(float seconds)
    {
        if ((untilLook -= seconds) > 0) return;
        untilLook = Pause;
        bool isOnItsOwn = car.ViewState == ECarViewState.Painting || car.ViewState is ECarViewState.Assembling or ECarViewState.FreeDrive && car.world.workplace?.CarPlace is { } lift && (car.Transform.Position - lift).XZDistance2() > OffLift * OffLift;
        for (int i = 0; i < stands.Length; i++)
        {
            string place = CarAssembler.WheelsList[i];
            bool isWanted = isOnItsOwn && car.Assembler is { } assembler && !assembler.IsInstalledPlaceId(place) && car.socketsMap.TryGetValue(place, out Socket? socket) && TryPlace(ref stands[i], socket.Transform.LocalPosition);
            if (stands[i] is { } stand && stand.Active != isWanted) stand.Active = isWanted;
        }
    }

    /// <summary>As high as the car is there.</summary>
    bool TryPlace(ref SceneObject? stand, Vector3 wheel)
    {
        Vector3 below = car.Transform.PointToWorld(wheel - new Vector3(MathF.Sign(wheel.X) * Inward, 0, MathF.Sign(wheel.Z) * Along));
        if (!Stage.Physics.Ray(below, -Vector3.UnitY, 2, new HitFilter(GameConstants.GroundMask, WithTriggers: false, Except: car.Object), out Hit ground)) return false;
        if (underside?.IsOn(ground.Point, Vector3.UnitY, out float height) != true || height < Lowest) return false;
        stand ??= Stage.Content.Template(Stand).Spawn(car.Object);
        stand.Transform.SetPose(ground.Point, Angles.LookAlong(car.Transform.Forward.XZPlane()));
        stand.Transform.LocalScale = new Vector3(1, height / Height, 1);
        return true;
    }
}
