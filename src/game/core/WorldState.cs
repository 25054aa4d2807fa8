namespace Kestrum;

/// <summary>What the player must wait with.</summary>
[Flags]
public enum EBlocked { Interaction = 1, Building = 2, Dialogue = 4, Buttons = 8, Errands = 16 }

/// <summary>
/// What holds for the whole game, whatever scene is loaded, and whether somebody may do a thing now. Whoever keeps the player
/// from it says so with <see cref="Block"/> and lets him go again; never mind who else does.
/// </summary>
public sealed class WorldState
{
    static readonly Dictionary<object, EBlocked> blockers = [];
    static readonly List<(object Who, EGameMode Mode)> busy = new(4);
    static EGameMode place;
    static EBlocked blocked;
    static bool isLeaving;

    /// <summary>What the player's place is for, unless he does something else there, such as pour or look into the settings.</summary>
    public static EGameMode GameMode => busy.Count > 0 ? busy[^1].Mode : place;

    /// <summary>The car is not his: what he does to it counts for no goal, and nothing of his own gets onto it.</summary>
    public static bool WorksForCustomer => place == EGameMode.RepairOrder;

    /// <summary>He has left for another place and is not there yet.</summary>
    public static bool IsSceneLoading { get; private set; }

    /// <summary>Whatever nobody needs right now leaves the screen to it.</summary>
    public static bool HasSomethingToSee => (blocked & EBlocked.Errands) != 0;

    /// <summary>Somebody talks, or a film runs.</summary>
    public static bool IsDialogue => (blocked & EBlocked.Dialogue) != 0;

    /// <summary>Commands on things in the world wait, and so does the assistant.</summary>
    public static bool InteractionBlocked => (blocked & EBlocked.Interaction) != 0;

    /// <summary>Parts go on and come off.</summary>
    public static bool MayBuild => !InteractionBlocked && !AssembleBlocked;

    /// <summary>He sits in his car.</summary>
    public static bool AssembleBlocked => (blocked & EBlocked.Building) != 0;

    /// <summary>Buttons are deaf: he has chosen where to go and is not there yet, or something is brought in.</summary>
    public static bool UIInputBlocked => isLeaving || (blocked & EBlocked.Buttons) != 0;

    /// <summary>Cars use up nothing: in the garage, in races, and where one only drives about.</summary>
    public static bool IgnoreCarLiquidsForStats => place is EGameMode.Menu or EGameMode.Racing or EGameMode.FreeDrive;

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

    /// <summary>Where the player is now, this is what one does.</summary>
    public static void Open(EGameMode mode) => place = mode;

    /// <summary>Until who says so lets him go again, he does this instead.</summary>
    public static void Do(object who, EGameMode mode)
    {
        busy.RemoveAll(one => one.Who == who);
        busy.Add((who, mode));
    }

    public static void LetGo(object who)
    {
        busy.RemoveAll(one => one.Who == who);
        if (blockers.Remove(who)) Count();
    }

    /// <summary>Another place begins: whoever blocked something in the last one is gone.</summary>
    public static void LetGoOfAll()
    {
        busy.Clear();
        blockers.Clear();
        Count();
    }

    /// <summary>What he leaves behind is about to be written down.</summary>
    public static bool IsLeaving => isLeaving;

    /// <summary>He goes to another screen or place. Two quick clicks must not lead to two: false when he is on his way already.</summary>
    public static bool TryLeave()
    {
        if (UIInputBlocked) return false;
        return isLeaving = true;
    }

    /// <summary>He is on his way to another place.</summary>
    public static void SetOut(EGameMode to)
    {
        LetGoOfAll();
        (place, IsSceneLoading) = (to, true);
    }

    /// <summary>It stands and can be seen.</summary>
    public static void GetThere()
    {
        IsSceneLoading = false;
        Arrive();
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
