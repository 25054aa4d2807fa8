using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Kestrum.Tests;

/// <summary>
/// Measures what some work costs, in milliseconds of the computer on which the limits were found. Slow code is told from a
/// slow or busy computer: a yardstick is measured at the same time, and what seems too dear gets more tries.
/// </summary>
static class Cost
{
    const double UsualYardstick = 0.05;
    const int LeastTries = 60, PatienceSeconds = 20;

    static readonly int[] table = new int[4096];

    public static double Of(Action work, double limit = double.MaxValue)
    {
        double best = double.MaxValue, yardstick = double.MaxValue, cost = double.MaxValue;
        var patience = Stopwatch.StartNew();
        for (int tries = 0; tries < LeastTries || cost >= limit && patience.Elapsed.TotalSeconds < PatienceSeconds; tries++)
        {
            yardstick = Math.Min(yardstick, Time(Yardstick));
            best = Math.Min(best, Time(work));
            // A faster one need not be faster in everything.
            cost = best * Math.Min(UsualYardstick / yardstick, 1);
        }
        return cost;
    }

    static double Time(Action work)
    {
        long begun = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Yardstick()
    {
        int at = 1;
        for (int i = 0; i < 20_000; i++)
        {
            at = (at * 1103515245 + 12345 + table[at & 4095]) & int.MaxValue;
            table[i & 4095] = at;
        }
    }
}
