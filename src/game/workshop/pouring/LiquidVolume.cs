namespace Kestrum;

/// <summary>Shows how much is in a canister or tank: its mesh stands on the bottom and grows with the level.</summary>
public sealed class LiquidVolume : Component
{
    /// <summary>How high it stands when full, compared with how it was drawn.</summary>
    public float fullScale = 1;

    public float level
    {
        get;
        set
        {
            field = value;
            Object.Active = value > 0;
            Transform.LocalScale = Transform.LocalScale with { Y = Math.Max(value, 0.001f) * fullScale };
        }
    }
}
