using System.Text;

namespace Kestrum;

/// <summary>All cars the player has or could have, and the canisters of his workshop.</summary>
[SavedAs("Kestrum.Gameplay.Car.PlayerCarsData")]
public sealed class PlayerCarsData
{
    public readonly Dictionary<ECarID, CarData> cars = new(8);
    public readonly Dictionary<ECarID, CarUpgradesData> upgrades = new(8);
    public readonly Dictionary<ECarID, CarPartsStates> carParts = new(8);
    public readonly Dictionary<ECarID, CarPartsColorsData> partsColors = new(8);
    public CarLiquidData MainCanisterFuel = new(), MainCanisterOil = new(), MainCanisterAntifreeze = new(), MainCanisterWashingFluid = new();

    /// <summary>The canisters were full when the player first came in; from then on he fills them.</summary>
    public bool didInitCanisters;

    public bool IsInvalid() => cars.Count == 0;

    /// <summary>Those the player bought or won: the first car and the driving school's come by themselves.</summary>
    public int CountPurchasedCars()
    {
        Stage.Current.Log.Info($"CARS COUNT: {cars.Count}");
        return cars.Count(car => car.Value.isPurchased && car.Key is not (ECarID.Clerk or ECarID.FirstRaceTutorCar or ECarID.AI_CAR_ID));
    }

    public string AsString()
    {
        var text = new StringBuilder($"PlayerCarsData saves count {cars.Count}: \n");
        foreach ((ECarID id, CarData car) in cars) text.Append($"{id}:\n{car.AsString()}\n");
        return text.ToString();
    }
}
