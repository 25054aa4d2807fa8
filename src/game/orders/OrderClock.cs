namespace Kestrum;

/// <summary>The time a customer gives. Whoever is done in its first third gets an A, in the second a B, and later a C; the work is never taken away.</summary>
public sealed class OrderClock(float secondsAllowed)
{
    const int Thirds = 3;

    public float SecondsAllowed { get; } = secondsAllowed;
    public float SecondsSpent { get; private set; }
    public float SecondsLeft => MathF.Max(SecondsAllowed - SecondsSpent, 0);

    public OrderRank Rank => SecondsSpent < EndOf(OrderRank.A) ? OrderRank.A : SecondsSpent < EndOf(OrderRank.B) ? OrderRank.B : OrderRank.C;

    /// <summary>What is left of the third that runs, 0 to 1.</summary>
    public float LeftOfRank
    {
        get
        {
            (float from, float to) = Rank switch
            {
                OrderRank.A => (0, EndOf(OrderRank.A)),
                OrderRank.B => (EndOf(OrderRank.A), EndOf(OrderRank.B)),
                _ => (EndOf(OrderRank.B), SecondsAllowed),
            };
            return SecondsLeft <= 0 ? 0 : (to - SecondsSpent) / (to - from);
        }
    }

    public void Tick(float seconds) => SecondsSpent += seconds;

    /// <summary>For who tries things out.</summary>
    public void Set(float secondsLeft) => SecondsSpent = SecondsAllowed - secondsLeft;

    /// <summary>For whoever wants that rank.</summary>
    public static int SecondsFor(OrderRank rank, float secondsAllowed) => (int)(secondsAllowed * (rank == OrderRank.A ? 1 : 2) / Thirds);

    /// <summary>Clocks show whole seconds: whoever reads the one that was promised is still in time.</summary>
    float EndOf(OrderRank rank) => SecondsFor(rank, SecondsAllowed) + 1;
}
