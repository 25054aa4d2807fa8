namespace Kestrum;

/// <summary>What a sponsor brings along when he comes by himself. Its text is that of the same name.</summary>
public enum AdBreakRewardType { DefaultMoney, Fuel, Oil, WashingFluid, AntiFreeze, Battery, AssembleNextParts }
