namespace Kestrum;

[Cheats("Player", "money")]
static class PurseCheats
{
    static GlobalPlayerData Player => GameWorld.Self.Data.gpd;

    public static void Money(float amount = 1000) => GameWorld.Self.purse.Earn(amount);
    public static void NoMoney() => GameWorld.Self.purse.TryPay(GameWorld.Self.purse.Money);
    [Icon("energy")] public static void Energy(int points = 10) => Player.AddEnergy(points);
    [Icon("hint")] public static void Hints(int count = 1) => Player.AddHints(count);
    [Icon("auto-assemble")] public static void AutoAssembles(int count = 1) => Player.AddAutoAssemblePoints(count);
}
