/*
 * Gives the part in the battery's place a CarBattery with its two clamp points, or does nothing if
 * any of the three is missing.
 */
namespace Kestrum;

/// <summary>Tells where the clamps of a charger go.</summary>
static class BatteryMaker
{
    public static void Make(CarModel car)
    {
        if (car.Parts.GetValueOrDefault(CarAssembler.PlaceId_Battery) is not { } part || car.Find("battery plus") is not { } plus || car.Find("battery minus") is not { } minus) return;
        car.View.Engine.battery = part.Object.Add(new CarBattery { carPart = part, clampPlus = plus.Transform, clampMinus = minus.Transform });
    }
}
