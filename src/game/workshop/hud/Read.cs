namespace Kestrum;

/// <summary>Something on the screen that he has read by now. Until it changes, its place belongs to the picture.</summary>
public sealed class Read(float seconds)
{
    int shown;
    float spent;

    /// <summary>He comes from where it stood, too.</summary>
    public void Know(int now) => (shown, spent) = (now, seconds);

    /// <param name="mayRead">False while it is hidden by something else, or he is away: afterwards it is new to him.</param>
    public bool IsNews(int now, bool mayRead, float passed)
    {
        spent = now == shown && mayRead ? spent + passed : 0;
        shown = now;
        return spent < seconds;
    }
}
