namespace Kestrum;

/// <summary>What things cost and what the player is given for his time. docs/economy.py shows how it hangs together.</summary>
public sealed class Economy : Config
{
    public int proWheelsCost, numberPlateCost, strobeLightCost, strobeDuplicationCost, strobeLightColorCost;
    public int carPaintCost, burnoutPaintCost, carLightsPaintCost, windowTintCost, musicDoorDynamicPrice, textVinylPrice;

    /// <summary>The share of a tuning part's price that a sponsor pays.</summary>
    public float bodykitsAdsDiscount;

    /// <summary>In seconds for each point.</summary>
    public float energyPointRestoreTimeSec, energyDepletionSecondsPerPoint;

    /// <summary>What sponsors pay: by level for a card that came by itself, and for one that was asked for.</summary>
    public List<int> adBreakRewardsByLevel = [];
    public float moneyForAdsInMenuButton, intersDelaySeconds, playerIdleTime;
    public int energyForAds;

    /// <summary>Whoever has more than this needs no favors, and is offered none.</summary>
    public float sponsorsHelpBelow;

    /// <summary>For a single point of energy, where one is missing.</summary>
    public int cupCost;
    public float snowmanPresentAmount;
    public int allquestsCompletedReward;
}
