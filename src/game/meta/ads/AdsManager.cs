namespace Kestrum;

/// <summary>When sponsors may speak up by themselves.</summary>
public static class AdsManager
{
    /// <summary>The days the player has been here; sponsors come sooner with each.</summary>
    public static int AdsDaysMode;
    public static float AdBreakDelaySeconds;
}
