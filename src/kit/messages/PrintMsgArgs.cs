namespace Kestrum;

/// <summary>A short message to the player: one text, or the keys of several lines.</summary>
public struct PrintMsgArgs
{
    public const float DefaultDisplayTime = 3.76f, PrintInstantTime = -1, DefaultPrintTime = 1;

    public string msg;

    /// <summary>Keys of texts, which take the place of the message.</summary>
    public List<string>? lines;

    /// <summary>Stands between all lines but the first two.</summary>
    public string lineSeprator;

    /// <summary>Above 0 it is typed, else it is there at once.</summary>
    public float printTime;

    /// <summary>After the last letter, and longer when so much takes longer to read; 0 leaves it there until the next message.</summary>
    public float showDuration;

    /// <summary>Somebody says it, and it is about nothing that the player does.</summary>
    public bool isSpoken;

    /// <summary>Where the speaker is to be found, also once somebody has turned round while he reads.</summary>
    public Func<ESpeaksFrom>? from;

    /// <summary>What he has put right meanwhile is not said any more.</summary>
    public Func<bool>? isStillTrue;

    public PrintMsgArgs(string msg) : this(msg, DefaultDisplayTime, DefaultPrintTime) { }

    public PrintMsgArgs(string msg, float showDuration, float printTime) =>
        (this.msg, lineSeprator, this.showDuration, this.printTime) = (msg, "", showDuration, printTime);

    public PrintMsgArgs(List<string> lines, string separator, float showDuration, float printTime) : this("", showDuration, printTime) =>
        (this.lines, lineSeprator) = (lines, separator);
}
