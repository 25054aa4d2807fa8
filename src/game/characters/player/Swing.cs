namespace Kestrum;

/// <summary>Whoever is on the next bolt just as the wrench comes round keeps its swing, and needs less and less time for one. Whoever hurries or waits loses nothing but that.</summary>
public sealed class Swing
{
    /// <summary>In seconds before and after that moment; never more of a turn than the second number.</summary>
    public const float Early = 0.18f, MostOfTurn = 0.35f, Late = 0.2f;

    /// <summary>In seconds: for whoever has let the moment pass, the next one comes.</summary>
    public const float Again = 0.9f;

    /// <summary>Of the time for a bolt: with each in a row, and at best.</summary>
    const float Quicker = 0.78f, Quickest = 0.45f;

    int turned, inTime;

    public int InARow { get; private set; }

    public float ShareOfTime => MathF.Max(MathF.Pow(Quicker, InARow), Quickest);

    /// <summary>None was late, from the first to the last.</summary>
    public bool IsInOneGo => turned > 1 && inTime == turned - 1;

    /// <summary>There is no swing in a single bolt.</summary>
    public bool HasNone => turned < 2;

    public void Begin() => (turned, inTime, InARow) = (0, 0, 0);

    /// <param name="sinceRound">Seconds; below 0 while the wrench still turns.</param>
    /// <param name="turn">How long it turns, in seconds.</param>
    public static bool IsInTime(float sinceRound, float turn) => sinceRound > -MathF.Min(Early, turn * MostOfTurn) && sinceRound < Late;

    public void Turn(bool isInTime)
    {
        turned++;
        inTime += isInTime && turned > 1 ? 1 : 0;
        InARow = isInTime ? InARow + 1 : 0;
    }
}
