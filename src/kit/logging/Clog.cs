namespace Kestrum;

/// <summary>What every subsystem logs through. Begin a message with who speaks: "[CarLift] ...".</summary>
public static class Clog
{
    const string ErrorPrefix = "Error!! ";

    public static void Log(string message)
    {
        // Start-up steps may log from a thread of their own, which has no stage.
        if (Stage.Exists) Stage.Current.Log.Info(message);
        else Console.WriteLine(message);
    }

    // One method for each colour of the old console; a log file has none, so they only tell how the caller thinks of it.
    public static void LogRed(string message) => Log(message);
    public static void LogGreen(string message) => Log(message);
    public static void LogBlue(string message) => Log(message);
    public static void LogYellow(string message) => Log(message);
    public static void LogWhite(string message) => Log(message);

    public static void LogError(string message) => Log(ErrorPrefix + message);

    /// <summary>For an exception that was caught and dealt with.</summary>
    public static void LogException(Exception exception) => Log($"[Caught]: {exception.Message}\n{exception.StackTrace}");

    /// <summary>For one that only its texts are left of.</summary>
    public static void LogException(string message, string trace) => Log($"[Exception] {message}\n{trace}");
}
