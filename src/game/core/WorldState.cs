namespace Kestrum;

/// <summary>Flags that hold for the whole game, whatever scene is loaded.</summary>
public sealed class WorldState
{
    public static EGameMode GameMode;
    public static bool AdBreakActive, IsSceneLoading, IsDialogue;

    /// <summary>Whatever nobody needs right now leaves the screen to it.</summary>
    public static bool HasSomethingToSee;

    /// <summary>Commands on things in the world wait, and so does the assistant.</summary>
    public static bool InteractionBlocked;
    public static bool AssembleBlocked, UIInputBlocked;

    /// <summary>Cars use up nothing: in the garage and in races.</summary>
    public static bool IgnoreCarLiquidsForStats;
    public static bool ShowRateUsOnMenuEnter;
    public static bool CarPopupActive, NoAdsPopupActive;

    public static int AdBreakRewardLevel;
    public static float TimerNextPurchaseCarOffer;

    public static WorldState Self { get; private set; } = null!;

    public void SetSingleton() => Self = this;
}
