namespace Kestrum;

/// <summary>Whether a computer can carry the quality that was proposed for it. A picture that must shrink too far is no longer the finer one.</summary>
sealed class QualityTrial
{
    const float FewestRows = 430, Patience = 15;

    float lost;

    /// <summary>Moments in which something else keeps the computer busy are forgiven as soon as it keeps up again.</summary>
    public bool IsLost(bool isTooSlow, float scale, float windowHeight, float seconds)
    {
        bool suffers = isTooSlow || (scale < 1 && scale * windowHeight < FewestRows);
        lost = MathF.Max(lost + (suffers ? seconds : -seconds), 0);
        return lost > Patience;
    }
}
