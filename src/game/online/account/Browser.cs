using System.Diagnostics;

namespace Kestrum;

/// <summary>Opens a page in the player's own browser.</summary>
public static class Browser
{
    /// <summary>For demos and tests, which look at what would be shown.</summary>
    public static Action<Uri>? Instead { get; set; }

    public static void Open(Uri page)
    {
        // The system opens everything, programs too.
        if (page.Scheme is not ("http" or "https")) throw new ArgumentException("only pages can be opened", nameof(page));
        if (Instead != null) Instead(page);
        else Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true })?.Dispose();
    }
}
