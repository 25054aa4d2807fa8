/*
 * Watches through Linux's proc files what SpareMemory.ForgetCode does to memory backed by files:
 * the resident part must shrink, and a library freed afterwards must stay mapped. On other systems
 * the tests return at once and pass.
 */
using System.Runtime.InteropServices;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SpareMemoryTests
{
    [Fact]
    public void CodeThatNobodyNeedsLeavesTheMemory()
    {
        if (!OperatingSystem.IsLinux()) return;
        int before = MegabytesOfFiles();

        SpareMemory.ForgetCode();

        Assert.InRange(MegabytesOfFiles(), 0, before - 2);
    }

    /// <summary>As a window does when it closes. What comes to lie there next would be forgotten in its place.</summary>
    [Fact]
    public void WhoeverLeavesALibraryLeavesItWhereItIs()
    {
        if (!OperatingSystem.IsLinux()) return;
        string copy = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid():N}.so");
        string machine = $"linux-{RuntimeInformation.ProcessArchitecture}";
        // The copy has a name of its own, so its line in the maps cannot be mistaken for the
        // library the game loads itself.
        File.Copy(Directory.EnumerateFiles(AppContext.BaseDirectory, "libe_sqlite3.so", SearchOption.AllDirectories).First(file => file.Contains(machine, StringComparison.OrdinalIgnoreCase)), copy);
        nint library = NativeLibrary.Load(copy);

        SpareMemory.ForgetCode();
        NativeLibrary.Free(library);

        Assert.Contains(File.ReadLines("/proc/self/maps"), line => line.EndsWith(copy));
        File.Delete(copy);
    }

    /// <summary>
    /// The line ends in a number and "kB", so the piece before the last is the number: 20480 gives
    /// 20.
    /// </summary>
    static int MegabytesOfFiles() => int.Parse(File.ReadLines("/proc/self/status").First(line => line.StartsWith("RssFile:")).Split(' ')[^2]) / 1024;
}
