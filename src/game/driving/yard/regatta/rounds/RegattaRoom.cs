namespace Kestrum;

/// <summary>Rounds that friends have sent each other, under a name. Who is in a room drives along there.</summary>
public sealed class RegattaRoom
{
    public const int Most = 8;

    /// <summary>Without one it is called after friends.</summary>
    public string name = "";

    /// <summary>As codes.</summary>
    public List<string> rounds = [];
}
