namespace Kestrum;

/// <summary>Turns a number of one range into the matching one of another, such as speed into loudness. Either range may run backwards.</summary>
[Authored]
public sealed class LimitedValue
{
    [Authored("limit1")] float limit1;
    [Authored("limit2")] float limit2;
    [Authored("value1")] float value1;
    [Authored("value2")] float value2;

    public LimitedValue() { }

    public LimitedValue(float limit1, float limit2, float value1, float value2) =>
        (this.limit1, this.limit2, this.value1, this.value2) = (limit1, limit2, value1, value2);

    public float GetValue(float input)
    {
        float share = limit1 == limit2 ? 0 : Math.Clamp((input - limit1) / (limit2 - limit1), 0, 1);
        return value1 + share * (value2 - value1);
    }
}
