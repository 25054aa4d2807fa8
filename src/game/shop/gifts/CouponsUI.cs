namespace Kestrum;

/// <summary>The coupons in the player's pocket, by icon; those he has come first.</summary>
public sealed class CouponsUI : Component
{
    [Authored] Template cell = null!;
    [Authored] SceneObject grid = null!;
    [Authored] int most = 8;

    readonly List<CouponCell> cells = [];

    public void Show(GameWorld world)
    {
        CouponsAllSaveData owned = world.Data.gpd.GetCouponsAllSaves();
        CouponType[] shown = [.. world.coupons.allCoupons.Keys.OrderByDescending(type => owned.CountOf(type) > 0).Take(most)];
        while (cells.Count < shown.Length) cells.Add(cell.Spawn<CouponCell>(grid)!);
        for (int i = 0; i < shown.Length; i++) cells[i].Show(world.coupons[shown[i]], owned.CountOf(shown[i]));
    }
}
