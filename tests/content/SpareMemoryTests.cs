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

    static int MegabytesOfFiles() => int.Parse(File.ReadLines("/proc/self/status").First(line => line.StartsWith("RssFile:")).Split(' ')[^2]) / 1024;
}
