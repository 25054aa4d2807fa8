using System.Diagnostics;

namespace Kestrum;

static class Relaunch
{
    /// <summary>Starts the game anew, as a player would on the next day, and lets the demo go on there. Returns how it went.</summary>
    public static int After(int line, string[] args)
    {
        string program = Environment.ProcessPath!;
        List<string> all = [.. args.TakeWhile(argument => argument != LaunchOptions.AfterLineSwitch), LaunchOptions.AfterLineSwitch, line.ToString()];
        // While one works on the game, it runs inside the framework's own program.
        if (Path.GetFileNameWithoutExtension(program) == "dotnet") all.Insert(0, Environment.GetCommandLineArgs()[0]);
        using Process next = Process.Start(program, all);
        next.WaitForExit();
        return next.ExitCode;
    }
}
