namespace Kestrum;

public sealed partial class GameWorld
{
    public UIDB uiDb = null!;

    public PlayerController? player { get => hero as PlayerController; set => hero = value; }
    public CombinedPlayerCamera? playerCamera;

    // What sub-scenes and quests bring along.
    public readonly List<GenericItemSlot> itemSlots = new(4);
    public FuelFunnel? fuelFunnel;

    /// <summary>Nothing keeps him from something new, such as a word with somebody.</summary>
    public bool IsPlayerFree => attention?.IsFree() == true && !WorldState.InteractionBlocked;

    /// <summary>A key may open another screen.</summary>
    public bool OpensScreens => attention?.IsFree(Holds.Mouse) != false && !WorldState.UIInputBlocked;

    public CarView? GetPlayerCar() => player?.car;
}
