namespace Kestrum;

/// <summary>Where the garage leads to.</summary>
public sealed class GarageMenuUI : Component
{
    public MyButton workshopBtn = null!, settingsBtn = null!, quitBtn = null!;
}
