namespace Kestrum;

/// <summary>The player's energy; its icon tells how full it is.</summary>
public sealed class EnergyUI : Component
{
    [Authored] Label amountText = null!;
    [Authored] Image? fillImage;
    [Authored] UIDB? uiDB;

    public void SetAmount(int amount, int max)
    {
        amountText.Text = amount.ToString();
        SetFill(amount, max);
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
