namespace Kestrum;

/// <summary>Something to do in a race besides winning it, as the content writes it.</summary>
public abstract class ChallengeData : Asset
{
    /// <summary>A new one for each race.</summary>
    public abstract IRaceChallenge GetChallenge();
}
