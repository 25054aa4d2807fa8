namespace Kestrum.Platform;

/// <summary>How a sound gets softer between its near and its far distance.</summary>
public enum FallOff
{
    /// <summary>As in nature: half as loud at twice the distance.</summary>
    Logarithmic,
    /// <summary>Evenly, so that it carries further.</summary>
    Linear,
}
