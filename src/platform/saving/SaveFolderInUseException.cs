/*
 * Tells a file that is held elsewhere from other failures by the system's error number, which
 * SaveFolder.Claim asks for.
 */
namespace Kestrum.Platform;

/// <summary>Another game that still runs saves there.</summary>
public sealed class SaveFolderInUseException(string path) : IOException($"another game is using the saves in {path}")
{
    const int HeldOnLinux = 11, HeldOnMac = 35, HeldOnWindows = unchecked((int)0x80070020);

    internal static bool Means(IOException exception) => exception.HResult is HeldOnLinux or HeldOnMac or HeldOnWindows;
}
