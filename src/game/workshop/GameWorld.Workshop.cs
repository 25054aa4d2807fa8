namespace Kestrum;

/// <summary>The workshop and its machines.</summary>
public interface IWithWorkshop : IHanded<IWithWorkshop>
{
    static IWithWorkshop IHanded<IWithWorkshop>.ToHand => GameWorld.GetOrMake();

    AssemblingScene? assemblingScene { get; }
    CanisterRefillShop? refillShop { get; }
    Pouring pouring { get; }
    PlayerController? player { get; }
}

public sealed partial class GameWorld : IWithWorkshop
{
    /// <summary>Of the workshop, of the scene of an order, or of a town that he walks about in, where nobody builds; none in races.</summary>
    public AssemblingScene? assemblingScene { get => workplace as AssemblingScene; set => workplace = value; }
    public CanisterRefillShop? refillShop { get; set; }
    public AssistantAI? assistantAI;

    /// <summary>Of all loaded scenes.</summary>
    public readonly List<LiquidCanister> canisters = new(4);

    /// <summary>Of whoever is the player now.</summary>
    public Pouring pouring { get; set; } = null!;
}
