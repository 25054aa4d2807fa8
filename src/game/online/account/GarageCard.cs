/*
 * Fills one card of a pair from a player's record and his cars, and colours each number by
 * comparing it with the same number in the other garage.
 */
namespace Kestrum;

/// <summary>One of two garages: its car, and how far the player is there. What it has more of is green.</summary>
public sealed class GarageCard : Component
{
    [Handed] readonly IWithCars world = null!;
    [Authored] Image picture = null!;
    [Authored] Dictionary<ECarID, Sprite> pictures = [];
    [Authored] Label when = null!, carsText = null!, moneyText = null!, levelText = null!;
    [Authored] Color more = Color.White, same = Color.White;

    public void Show(GlobalPlayerData player, PlayerCarsData? cars, DateTime saved, GlobalPlayerData? otherPlayer, PlayerCarsData? otherCars)
    {
        // A car without an entry leaves the picture as it was.
        if (pictures.TryGetValue(player.carId, out Sprite? car)) picture.Sprite = car;
        when.Text = Garages.When(saved);
        CarsDB all = world.carsDb;
        // Without another player the other side counts as zero, so a single car here already gets
        // the colour for more.
        Write(carsText, CarOffers.Count(all, player, cars).Owned, otherPlayer == null ? 0 : CarOffers.Count(all, otherPlayer, otherCars).Owned);
        Write(moneyText, (int)player.moneyAmount, (int)(otherPlayer?.moneyAmount ?? 0));
        // Levels count from zero in the record: 4 is shown as 5.
        Write(levelText, player.playerLevel + 1, (otherPlayer?.playerLevel ?? 0) + 1);
    }

    void Write(Label label, int value, int other) => (label.Text, label.Color) = (value.ToString("N0", RLM.Culture), value > other ? more : same);
}
