namespace Kestrum;

/// <summary>Where a part goes that does not come with the car, such as a spoiler from the shop.</summary>
[Authored]
public sealed class PartInstallConfig
{
    /// <summary>The socket it hangs on.</summary>
    [Authored("socket")] public string rootId = "";
    [Authored("position")] public Vector3 localPos;

    /// <summary>In degrees.</summary>
    [Authored("angles")] public Vector3 localEulers;
    public float scale = 1;
}
