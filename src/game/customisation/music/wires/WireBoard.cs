namespace Kestrum;

public enum EWireResult { Nothing, Right, Wrong }

/// <summary>One end of a wire: on which side, and the how manieth from above.</summary>
public readonly record struct WireEnd(bool IsRight, int Row);

/// <summary>Two columns of terminals in which each has its partner on the other side.</summary>
public sealed class WireBoard
{
    readonly int[][] pairs;
    readonly bool[] isJoined;

    public WireBoard(int count, int maxErrors, Random random)
    {
        (MaxErrors, isJoined) = (maxErrors, new bool[count]);
        int[] left = [.. Enumerable.Range(0, count)], right = [.. left];
        random.Shuffle(left);
        // A wire that goes straight across is no riddle.
        do random.Shuffle(right);
        while (count > 1 && left.Zip(right).Any(static row => row.First == row.Second));
        pairs = [left, right];
    }

    public int Count => isJoined.Length;
    public int MaxErrors { get; }
    public int Correct { get; private set; }
    public int Errors { get; private set; }
    public bool IsWon => Correct == Count;
    public bool IsLost => !IsWon && Errors >= MaxErrors;

    /// <summary>Both ends of a pair have the same.</summary>
    public int PairOf(WireEnd end) => pairs[end.IsRight ? 1 : 0][end.Row];
    public bool IsJoined(WireEnd end) => isJoined[PairOf(end)];

    /// <summary>Back where it came from a wire is only put down; anywhere else it counts.</summary>
    public EWireResult Join(WireEnd from, WireEnd to)
    {
        if (from == to || IsWon || IsLost || IsJoined(from)) return EWireResult.Nothing;
        if (PairOf(from) != PairOf(to))
        {
            Errors++;
            return EWireResult.Wrong;
        }
        isJoined[PairOf(to)] = true;
        Correct++;
        return EWireResult.Right;
    }
}
