namespace Kestrum;

public sealed partial class GameWorld
{
    /// <summary>Of the workshop or the scene of an order; none elsewhere.</summary>
    public AssemblingScene? assemblingScene { get => workplace as AssemblingScene; set => workplace = value; }
    public CanisterRefillShop? refillShop;
    public AssistantAI? assistantAI;

    /// <summary>Of all loaded scenes.</summary>
    public readonly List<LiquidCanister> canisters = new(4);

    /// <summary>Of whoever is the player now.</summary>
    public Pouring pouring = null!;
}
