namespace Kestrum;

public sealed partial class GameWorld
{
    public WalkingConfig walking { get => field ??= Read<WalkingConfig>("config/walking"); set; }

    /// <summary>The garage menu has none.</summary>
    public PlayerController? player;
    public CombinedPlayerCamera? playerCamera;
    public Attention? attention;

    // What sub-scenes and quests bring along.
    public readonly List<LiquidCanister> canisters = new(4);
    public readonly List<GenericItemSlot> itemSlots = new(4);
    public FuelFunnel? fuelFunnel;

    public CarView? GetPlayerCar() => player.IsAlive() ? player.car : null;
}
