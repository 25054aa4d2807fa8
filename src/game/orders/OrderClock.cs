namespace Kestrum;

/// <summary>The time a customer gives. Whoever is done in its first third gets an A, in the second a B, and later a C; the work is never taken away.</summary>
public sealed class OrderClock(float secondsAllowed)
{
    const int Thirds = 3;

    public float SecondsAllowed { get; } = secondsAllowed;
    public float SecondsSpent { get; private set; }
    public float SecondsLeft => MathF.Max(SecondsAllowed - SecondsSpent, 0);

    public OrderRank Rank => RankAfter(SecondsSpent / SecondsAllowed);

    /// <summary>What is left of the third that runs, 0 to 1.</summary>
    public float LeftOfRank => ThirdsLeft <= 0 ? 0 : ThirdsLeft - MathF.Ceiling(ThirdsLeft) + 1;

    float ThirdsLeft => SecondsLeft / SecondsAllowed * Thirds;

    public void Tick(float seconds) => SecondsSpent += seconds;

    /// <summary>For who tries things out.</summary>
    public void Set(float secondsLeft) => SecondsSpent = SecondsAllowed - secondsLeft;

    /// <summary>For whoever wants that rank.</summary>
    public static int SecondsFor(OrderRank rank, float secondsAllowed) => (int)(secondsAllowed * (rank == OrderRank.A ? 1 : 2) / Thirds);

    static OrderRank RankAfter(float share) => share <= 1f / Thirds ? OrderRank.A : share <= 2f / Thirds ? OrderRank.B : OrderRank.C;
}
