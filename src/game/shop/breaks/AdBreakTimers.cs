namespace Kestrum;

/// <summary>When a sponsor may come by himself: seldom, or when the player has put everything down for a while.</summary>
public sealed class AdBreakTimers(float secondsBetween, float secondsIdle)
{
    float elapsed, idleTime;

    /// <summary>True when it is time. Whoever drives, talks or has his hands full is not disturbed, and may then take his time.</summary>
    public bool Pass(float realSeconds, bool isFree, bool isBusy)
    {
        if (!isFree)
        {
            idleTime = 0;
            elapsed = Math.Min(elapsed, secondsBetween - 6); // nobody is jumped upon as he puts down his tools
            return false;
        }
        elapsed += realSeconds;
        idleTime = isBusy ? 0 : idleTime + realSeconds;
        return elapsed >= secondsBetween || idleTime >= secondsIdle;
    }

    /// <summary>Any word with a sponsor puts the next one off.</summary>
    public void ResetPeriodicTimer() => elapsed = idleTime = 0;
}
