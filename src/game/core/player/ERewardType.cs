namespace Kestrum;

/// <summary>What a reward can bring. Each has its icon in config/interface, and its text is named after it: "reward_money".</summary>
public enum ERewardType { Money, Energy, Hints, AutoAssemble, Experience, Coupon, Car }
