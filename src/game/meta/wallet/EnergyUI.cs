namespace Kestrum;

/// <summary>The player's energy; its icon tells how full it is.</summary>
public sealed class EnergyUI : Component
{
    const float PunchSeconds = 0.5f;

    [Authored] Label amountText = null!;
    [Authored] Image? fillImage;
    [Authored] UIDB? uiDB;

    /// <summary>Nobody need count what he has plenty of.</summary>
    [Authored] bool onlyWhenLow;

    int shown = -1;

    /// <summary>A change is seen from the corner of the eye.</summary>
    public void SetAmount(int amount, int max)
    {
        if (shown >= 0 && amount != shown) fillImage?.Transform.PunchScale(new Vector3(amount > shown ? 0.5f : -0.3f), PunchSeconds);
        shown = amount;
        amountText.Text = amount.ToString();
        SetFill(amount, max);
        if (onlyWhenLow) Object.Active = 2 * amount <= max;
    }

    public void SetFill(int from, int to) => fillImage?.Color = GetColor((float)from / to);

    public Color GetColor(float percent)
    {
        foreach (FuelColorData step in uiDB?.fuelColors ?? [])
            if (step.percent <= percent)
                return step.color;
        return Color.White;
    }
}
