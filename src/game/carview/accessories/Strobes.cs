/*
 * Makes strobe lights for one car and brings saved ones back. A new strobe's data goes into both
 * the car's saved data and the world's list of loose lights. Restore drops saved entries that are
 * not installed and spawns a view for each installed one that lacks it. Such a strobe then goes
 * back on its carrier, or falls loose if that is gone.
 */
namespace Kestrum;

/// <summary>Flashing lights, wherever the player stuck them.</summary>
public sealed class Strobes(CarAssembler car)
{
    const string Folder = "accessories/strobes/";

    CarAssemblingContainer Container => car.Container;
    CarView CarView => car.CarView!;

    public static StrobeLightView? SpawnStrobeLight(EStrobeType type, Vector3 pos, Quaternion rotation) => Accessory.Spawn<StrobeLightView>($"{Folder}{type}", pos, rotation);

    public StrobeLightView? SpawnStrobe(EStrobeType type, Vector3 worldPos, Quaternion worldRot)
    {
        if (SpawnStrobeLight(type, worldPos, worldRot) is not { } strobe) return null;
        StrobeData made = strobe.InitAsNew(type);
        Container.carData.SaveStrobeData(made);
        car.world.Data.gpd.looseLights.Add(made);
        return strobe;
    }

    /// <summary>
    /// The limit itself is not exceeded: with a limit of 4, three strobes allow another and four do
    /// not.
    /// </summary>
    public bool PossibleToInstallMoreStrobeLights() => CarView.Accessories.strobeLight.StrobesCount < car.world.gameConfig.strobeLightsLimitPerCar;

    internal void Restore()
    {
        // Walks a copy, because entries are removed from the dictionary on the way.
        foreach ((string uid, StrobeData data) in Container.carData.strobeDataDict.ToArray())
        {
            if (!data.isInstalled) Container.carData.strobeDataDict.Remove(uid);
            else if (!CarView.Accessories.strobeLight.Has(data) && SpawnStrobeLight(data.type, CarView.Transform.Position, CarView.Transform.Rotation) is { } strobe) RestoreStrobe(strobe, data);
        }
    }

    void RestoreStrobe(StrobeLightView strobe, StrobeData data)
    {
        strobe.entityUID = data.UID!;
        strobe.Init(data);
        MainCarPart? carrier = Accessory.FindCarrier(car, data.positionData.parentId, out bool isGone);
        if (isGone)
        {
            strobe.UnInstall();
            // Beside the part that it sat on, if that still lies about.
            Vector3 place = car.TryGetCurrentPart(data.positionData.parentId)?.Transform.Position + Vector3.UnitY ?? CarView.Transform.Position + Vector3.UnitY * 2;
            // Without that part, null passes through the sum and the place becomes two units above
            // the car's position.
            strobe.Transform.SetPose(place, Quaternion.Identity);
            strobe.prop.Throw();
            return;
        }
        // Without a carrier that is not gone either, it hangs on the car's visible root.
        strobe.Object.SetParent(carrier?.Object ?? CarView.visibleRoot, keepWorldPose: false);
        CustomRaycastPosition.Write(data.positionData, strobe.Transform);
        strobe.Install(CarView.Accessories.strobeLightSocket, initPosition: false);
        CarView.Accessories.strobeLight.AddStrobeView(strobe);
    }
}
