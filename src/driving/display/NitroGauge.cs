namespace Kestrum;

/// <summary>What is left in a car's bottles, and the key that lets it out. Only who has a bottle sees it.</summary>
[Authored]
public sealed class NitroGauge
{
    public SceneObject? whole;
    public Image[] NOS = [];
    public Label? NOS_charges;

    int charges = -1;

    public void Show(Quorv_CarController car)
    {
        Quorv_Nos? bottle = car.OtherAddonsManager?.Nos is { isInstalled: true } fitted ? fitted : null;
        if (whole != null && whole.Active != (bottle != null)) whole.Active = bottle != null;
        foreach (Image gauge in NOS) gauge.Fill = bottle?.amount ?? 0;
        if (bottle == null || bottle.nitroCharges == charges || NOS_charges == null) return;
        charges = bottle.nitroCharges;
        NOS_charges.Text = $"{charges}";
    }
}
