using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>What libraries have freed, which on Linux stays with the program until somebody asks.</summary>
public static partial class SpareMemory
{
    /// <summary>What reading a place leaves behind can be half as much as the place. Takes some 60 ms: call it while something covers the picture.</summary>
    public static void ClearUp()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GiveBack();
    }

    public static void GiveBack()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = Trim(0);
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException) { } // not every Linux has this one
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint kept);
}
