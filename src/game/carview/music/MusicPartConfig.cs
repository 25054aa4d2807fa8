namespace Kestrum;

/// <summary>What a subwoofer or an amplifier costs and does.</summary>
[Authored]
public sealed class MusicPartConfig
{
    [KeyField] public string uid = "";

    /// <summary>In percent: how loud a subwoofer can be, and how much bass an amplifier can add.</summary>
    [Limits(0, 100)] public int powerPoints = 100;
    public int price;
}
