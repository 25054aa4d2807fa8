namespace Kestrum;

/// <summary>What somebody in town is there for.</summary>
public enum ENPCType { Quest, CarLiquidsShop, Cosmetic }

/// <summary>Moments in which somebody says something in passing.</summary>
public enum EOccasion { Snow, Fall, Dance, Busy, Pouring, Poured, Rain, Wreck }

/// <summary>Somebody in town: how he looks beside his words, and what he says in passing.</summary>
public sealed partial class NPCConfig : Asset
{
    public ENPCType npcType;

    /// <summary>Beside his words; none for those who have none.</summary>
    public Sprite? portrait;
    public Dictionary<EOccasion, List<string>> remarks = [];
}
