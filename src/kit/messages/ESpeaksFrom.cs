namespace Kestrum;

/// <summary>Of the player, as he looks.</summary>
public enum ESpeaksFrom
{
    Ahead,
    Left,
    Right,
    Behind,
}
