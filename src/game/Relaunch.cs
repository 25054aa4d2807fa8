using System.Diagnostics;

namespace Kestrum;

static class Relaunch
{
    /// <summary>Names the file in which a game tells who started it how it wants to be started next.</summary>
    const string Wish = "KESTRUM_NEXT_START";

    /// <summary>Starts the game anew, as a player would on the next day, and lets the demo go on there. Returns how it went.</summary>
    public static int After(int line, string[] args)
    {
        List<string> next = [.. args];
        if (next.IndexOf(LaunchOptions.AfterLineSwitch) is >= 0 and var at) next.RemoveRange(at, 2);
        next.AddRange([LaunchOptions.AfterLineSwitch, line.ToString()]);
        // If each day waited for the end of the next one, a demo of many days would fill the computer's memory.
        if (Environment.GetEnvironmentVariable(Wish) is { } asked)
        {
            File.WriteAllLines(asked, next);
            return 0;
        }
        string wish = Path.GetTempFileName();
        try
        {
            int code = 0;
            while (next.Count > 0)
            {
                File.WriteAllText(wish, "");
                code = Run(next, wish);
                next = [.. File.ReadAllLines(wish)];
            }
            return code;
        }
        finally
        {
            File.Delete(wish);
        }
    }

    static int Run(List<string> args, string wish)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!) { Environment = { [Wish] = wish } };
        // While one works on the game, it runs inside the framework's own program.
        if (Path.GetFileNameWithoutExtension(start.FileName) == "dotnet") start.ArgumentList.Add(Environment.GetCommandLineArgs()[0]);
        foreach (string argument in args) start.ArgumentList.Add(argument);
        using Process next = Process.Start(start)!;
        next.WaitForExit();
        return next.ExitCode;
    }
}
