namespace Kestrum;

/// <summary>Something that can be had. The price is 0 for what is free.</summary>
public sealed record Ware(string Id, Sprite? Picture, string Name, int Price, string Note = "");

/// <summary>Whoever has things for cars. The player chooses in the <see cref="PartSelectionMenu"/>.</summary>
public interface IPartShelf
{
    /// <summary>Keys of its texts.</summary>
    string Title { get; }
    string About { get; }

    /// <summary>Whom to ask when the money does not reach.</summary>
    string? Sponsor => null;

    /// <summary>One list for each tab.</summary>
    IReadOnlyList<IReadOnlyList<Ware>> Wares { get; }

    /// <summary>For what his car has already and needs no second one of: the key of a text that says where it is.</summary>
    string? PlaceOf(Ware ware, PlayerController player) => null;

    /// <summary>He looks at it; at nothing once he is done.</summary>
    void Present(Ware? ware);

    /// <summary>It has been paid for.</summary>
    void Give(Ware ware, PlayerController player);
}
