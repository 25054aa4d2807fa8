/*
 * Lists the owned coupon types in the order of the coupon table, one cell per type, and hides
 * itself when there are none. Cells are spawned as needed and kept for the next Show.
 */
namespace Kestrum;

/// <summary>The coupons in the player's pocket. Without any there is nothing to see.</summary>
public sealed class CouponsUI : Component
{
    [Authored] Template cell = null!;
    [Authored] SceneObject list = null!;
    [Authored] int most = 8;

    readonly List<CouponCell> cells = [];

    public void Show(GameWorld world)
    {
        CouponsAllSaveData owned = world.Data.gpd.GetCouponsAllSaves();
        int shown = 0;
        foreach (CouponType type in world.coupons.allCoupons.Keys)
        {
            // Types beyond the limit are left out without a sign.
            if (owned.CountOf(type) == 0 || shown == most) continue;
            if (shown == cells.Count) cells.Add(cell.Spawn<CouponCell>(list)!);
            cells[shown].Object.Active = true;
            cells[shown++].Show(world.coupons[type], owned.CountOf(type));
        }
        // Cells left from a longer list are hidden, not destroyed.
        for (int i = shown; i < cells.Count; i++) cells[i].Object.Active = false;
        Object.Active = shown > 0;
    }
}
