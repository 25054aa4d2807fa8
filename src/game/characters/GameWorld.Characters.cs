namespace Kestrum;

public sealed partial class GameWorld
{
    public UIDB uiDb = null!;
    public WalkingConfig walking { get => field ??= Read<WalkingConfig>("config/walking"); set; }

    /// <summary>The garage menu has none. Whose scene is gone is none any more.</summary>
    public PlayerController? player { get => field.IsAlive() ? field : null; set; }
    public CombinedPlayerCamera? playerCamera;

    // What sub-scenes and quests bring along.
    public readonly List<LiquidCanister> canisters = new(4);
    public readonly List<GenericItemSlot> itemSlots = new(4);
    public FuelFunnel? fuelFunnel;

    /// <summary>Nothing keeps him from something new, such as a word with somebody.</summary>
    public bool IsPlayerFree => attention?.IsFree() == true && !WorldState.InteractionBlocked;

    /// <summary>A key may open another screen.</summary>
    public bool OpensScreens => attention?.IsFree(Holds.Mouse) != false && !WorldState.UIInputBlocked;

    public CarView? GetPlayerCar() => player?.car;
}
