namespace Kestrum;

/// <summary>What many do to the player's purse.</summary>
public static class HeroUtils
{
    const float MessageSeconds = 1;

    static GlobalPlayerData Player => WorldData.Self.gpd;

    public static void AddMoney(int amount) => Player.AddMoney(amount);
    public static void AddXPLocalPlayer(int exp) => Player.playerExp += exp;
    public static void AddLevel(int level) => Player.playerLevel += level;

    /// <summary>False, and nothing is taken, when the money does not reach.</summary>
    public static bool Purchase(GameWorld world, int cost)
    {
        GlobalPlayerData player = world.Data.gpd;
        if (player.moneyAmount < cost) return false;
        player.UpdateMoney(player.moneyAmount - cost);
        return true;
    }

    /// <summary>After the player's discount, in whole money.</summary>
    public static int GetBodyKitPrice(float mainPrice) =>
        (int)MathF.Round((1 - MathF.Max(WorldData.Self.bonusData.CurrentBodykitsDiscount, 0)) * mainPrice, MidpointRounding.ToEven);

    public static void TryPrintScreenMsg(string msgId) => PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(msgId, MessageSeconds, PrintMsgArgs.DefaultPrintTime));
}
