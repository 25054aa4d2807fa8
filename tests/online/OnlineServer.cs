/*
 * Starts the server through dotnet with a temporary data folder and collects what it prints. The
 * constructor returns only after Hear, which is called on other threads, has found the listening
 * line and completed address, so Address does not wait afterwards. Dispose kills the process and
 * waits for its end before it deletes the data.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Kestrum.Tests;

/// <summary>The real server as a program of its own, with everything it says.</summary>
public sealed partial class OnlineServer : IDisposable
{
    readonly Process process;
    readonly List<string> said = [];
    readonly TaskCompletionSource<Uri> address = new();

    /// <summary>For tests that come in great numbers and all from one address.</summary>
    static readonly string[] patient = ["--tries-a-minute", "100000", "--accounts-a-day", "100000"];

    public OnlineServer() : this(patient) { }

    internal OnlineServer(params string[] settings)
    {
        Data = Directory.CreateTempSubdirectory("kestrum-online-").FullName;
        // The tests run from a folder such as bin/Debug/net10.0, so the parent's name picks the
        // server of the same build.
        string configuration = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name;
        string program = Path.Combine(Kestrum.ContentFolder.Find(), $"../online/server/bin/{configuration}/net10.0/Kestrum.Online.Server.dll");
        // Port 0 lets the system choose a free one, so several servers can run side by side. The
        // settings come last because a later value for the same option wins, as when a test passes
        // its own --urls.
        process = new Process { StartInfo = new ProcessStartInfo("dotnet", [program, "--urls", "http://127.0.0.1:0", "--data", Data, .. settings]) { RedirectStandardOutput = true, RedirectStandardError = true } };
        process.OutputDataReceived += Hear;
        process.ErrorDataReceived += Hear;
        process.Start();
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        if (!address.Task.Wait(TimeSpan.FromMinutes(1))) throw new InvalidOperationException($"the server did not start:\n{Said}");
    }

    public string Data { get; }
    public Uri Address => address.Task.Result;

    /// <summary>In bytes.</summary>
    public long Memory
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64;
        }
    }

    public string Said
    {
        get { lock (said) return string.Join('\n', said); }
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(Data, recursive: true);
    }

    void Hear(object sender, DataReceivedEventArgs line)
    {
        if (line.Data == null) return;
        lock (said) said.Add(line.Data);
        if (Listening().Match(line.Data) is { Success: true } found) address.TrySetResult(new Uri(found.Groups[1].Value));
    }

    [GeneratedRegex(@"listening on: (http://\S+)")] private static partial Regex Listening();
}
