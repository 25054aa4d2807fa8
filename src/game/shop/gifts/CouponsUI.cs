namespace Kestrum;

/// <summary>The coupons in the player's pocket, by icon; those he has come first.</summary>
public sealed class CouponsUI : Component
{
    [Authored] Template cell = null!;
    [Authored] SceneObject grid = null!;
    [Authored] int most = 8;

    /// <summary>The name of the one that is pointed at, or else of them all.</summary>
    [Authored] LocalizedTextPrinter title = null!;

    readonly List<CouponCell> cells = [];

    public void Show(GameWorld world)
    {
        CouponsAllSaveData owned = world.Data.gpd.GetCouponsAllSaves();
        int shown = 0;
        // To sort them would hold up the screen when it opens first.
        foreach (bool isOwned in (ReadOnlySpan<bool>)[true, false])
            foreach (CouponType type in world.coupons.allCoupons.Keys)
            {
                if (owned.CountOf(type) > 0 != isOwned || shown == most) continue;
                if (shown == cells.Count)
                {
                    cells.Add(cell.Spawn<CouponCell>(grid)!);
                    cells[shown].Pointed += name => title.TranslatePrintNow(name ?? "coupons_title");
                }
                cells[shown++].Show(world.coupons[type], owned.CountOf(type));
            }
    }
}
