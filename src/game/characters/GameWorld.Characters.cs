namespace Kestrum;

/// <summary>The player himself, and what holds his attention.</summary>
public interface IWithPlayer : IHanded<IWithPlayer>
{
    static IWithPlayer IHanded<IWithPlayer>.ToHand => GameWorld.GetOrMake();

    PlayerController? player { get; }
    CombinedPlayerCamera? playerCamera { get; }
    Attention? attention { get; }
    bool IsPlayerFree { get; }
    bool OpensScreens { get; }

    /// <summary>He has no time for anything else while there is one.</summary>
    IRace? raceNow { get; }
}

/// <summary>The jobs that people have, as far as the player brings something for them.</summary>
public interface IErrands
{
    /// <summary>Only now: what somebody wants later, and elsewhere, stays with the player.</summary>
    bool IsWaitingFor(string thing, string person);

    /// <summary>What he says to it, when he was brought so many and waits for more.</summary>
    string ThanksFor(string thing, string person, int brought);

    /// <summary>What he is led to, if it is a thing, or the trunk that it lies in.</summary>
    Transform? Next { get; }

    /// <summary>Or to whom.</summary>
    NpcController? NextPerson { get; }
}

/// <summary>Icons and colors that several screens choose from.</summary>
public interface IWithIcons : IHanded<IWithIcons>
{
    static IWithIcons IHanded<IWithIcons>.ToHand => GameWorld.GetOrMake();

    UIDB uiDb { get; }
}

public sealed partial class GameWorld : IWithPlayer, IWithIcons
{
    public AvatarsDB avatarsDb { get => field ??= Read<AvatarsDB>("config/avatars"); set; }
    public UIDB uiDb { get; set; } = null!;

    public PlayerController? player { get => hero as PlayerController; set => hero = value; }
    public CombinedPlayerCamera? playerCamera { get; set; }

    public IErrands? errands { get; set; }

    // What sub-scenes and quests bring along.
    public readonly List<GenericItemSlot> itemSlots = new(4);
    public FuelFunnel? fuelFunnel;

    /// <summary>Nothing keeps him from something new, such as a word with somebody.</summary>
    public bool IsPlayerFree => attention?.IsFree() == true && !WorldState.InteractionBlocked;

    /// <summary>A key may open another screen.</summary>
    public bool OpensScreens => attention?.IsFree(Holds.Mouse) != false && !WorldState.UIInputBlocked;

    public CarView? GetPlayerCar() => player?.car;
}
