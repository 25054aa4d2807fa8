namespace Kestrum;

/// <summary>What the player must wait with.</summary>
[Flags]
public enum EBlocked { Interaction = 1, Building = 2, Dialogue = 4, Buttons = 8 }

/// <summary>
/// What holds for the whole game, whatever scene is loaded, and whether somebody may do a thing now. Whoever keeps the player
/// from it says so with <see cref="Block"/> and lets him go again; never mind who else does.
/// </summary>
public sealed class WorldState
{
    static readonly Dictionary<object, EBlocked> blockers = [];
    static EBlocked blocked;
    static bool isLeaving;

    public static EGameMode GameMode;
    public static bool AdBreakActive, IsSceneLoading;

    /// <summary>Whatever nobody needs right now leaves the screen to it.</summary>
    public static bool HasSomethingToSee;

    /// <summary>Somebody talks, or a film runs.</summary>
    public static bool IsDialogue => (blocked & EBlocked.Dialogue) != 0;

    /// <summary>Commands on things in the world wait, and so does the assistant.</summary>
    public static bool InteractionBlocked => (blocked & EBlocked.Interaction) != 0;

    /// <summary>He sits in his car.</summary>
    public static bool AssembleBlocked => (blocked & EBlocked.Building) != 0;

    /// <summary>Buttons are deaf: he has chosen where to go and is not there yet, or something is brought in.</summary>
    public static bool UIInputBlocked => isLeaving || (blocked & EBlocked.Buttons) != 0;

    /// <summary>Cars use up nothing: in the garage and in races.</summary>
    public static bool IgnoreCarLiquidsForStats;
    public static bool ShowRateUsOnMenuEnter;
    public static bool CarPopupActive, NoAdsPopupActive;

    public static int AdBreakRewardLevel;
    public static float TimerNextPurchaseCarOffer;

    public static WorldState Self { get; private set; } = null!;

    public static void Block(object who, EBlocked what)
    {
        blockers[who] = what;
        Count();
    }

    public static void LetGo(object who)
    {
        if (blockers.Remove(who)) Count();
    }

    /// <summary>Another place begins: whoever blocked something in the last one is gone.</summary>
    public static void LetGoOfAll()
    {
        blockers.Clear();
        Count();
    }

    /// <summary>He goes to another screen or place. Two quick clicks must not lead to two: false when he is on his way already.</summary>
    public static bool TryLeave()
    {
        if (UIInputBlocked) return false;
        return isLeaving = true;
    }

    /// <summary>The new one is there, and its buttons answer.</summary>
    public static void Arrive() => isLeaving = false;

    static void Count()
    {
        blocked = 0;
        foreach (EBlocked one in blockers.Values) blocked |= one;
    }

    public void SetSingleton() => Self = this;
}
