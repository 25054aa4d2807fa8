namespace Kestrum;

/// <summary>Carries a value from one range over to another, such as a speed to the fill of a dial. Ranges may run backwards.</summary>
[Authored]
public sealed class LerpRangeValue
{
    public Vector2 inputRange, outputRange;

    public float GetValue(float input)
    {
        float length = inputRange.Y - inputRange.X;
        float share = length == 0 ? 0 : Math.Clamp((input - inputRange.X) / length, 0, 1);
        return outputRange.X + share * (outputRange.Y - outputRange.X);
    }
}
