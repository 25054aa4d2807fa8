namespace Kestrum;

/// <summary>What needs more than a hand. It says itself how it is taken up and put down, so that whoever carries it need not know it.</summary>
public interface ICarried
{
    void TakeUp(PlayerController player);

    /// <summary>False when it cannot be left where it is.</summary>
    bool PutDown(PlayerController player);

    /// <summary>Why it cannot be left where it is; null where it can.</summary>
    Need? NeededToPutDown(PlayerController player) => null;

    /// <summary>What is missing before it is good for anything here; null when nothing is.</summary>
    Need? NeededFirst(PlayerController player) => null;

    /// <summary>What counts for the buttons when he looks at that with this in his hands.</summary>
    Fact FactsWith(Entity seen, PlayerController player) => Fact.None;

    /// <summary>Where it goes next: a lid that he opens first, or what it is for. Null while nothing here wants it.</summary>
    Entity? GoesTo(PlayerController player) => null;

    /// <summary>It is at work, and not to be taken away.</summary>
    bool IsAtWork => false;
}

/// <summary>Something with a command that nobody else knows; it may be in his hand, or before his eyes.</summary>
public interface ICommanded
{
    void Do(ECommand command, PlayerController player);

    /// <summary>What comes before that, at this moment; null when nothing does.</summary>
    Need? NeededFor(ECommand command, PlayerController player) => null;
}
