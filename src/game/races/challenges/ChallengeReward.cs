/*
 * Holds an authored reward: amounts of money and fuel, and which kind it is.
 */
namespace Kestrum;

public enum ChallengeRewardType { Money, Fuel, Both }

[Authored]
public sealed class ChallengeReward
{
    [MainField] public float moneyAmount;
    public float fuelAmount;
    public ChallengeRewardType type;
}
