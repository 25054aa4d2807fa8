namespace Kestrum.Platform;

/// <summary>How something gets into a demo.</summary>
public enum EStepKind
{
    /// <summary>By the hands and eyes of a player.</summary>
    Played,

    /// <summary>Without him, at any time: a day goes by.</summary>
    Happens,

    /// <summary>He may have it before he begins.</summary>
    Owned,

    /// <summary>No player can do it. Only demos "for builders" may.</summary>
    Staged,
}
