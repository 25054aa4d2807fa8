/*
 * Holds the garage's screens, which GarageEntryPoint hides before StateGarageMenu shows them on
 * entering.
 */
namespace Kestrum;

/// <summary>All screens of the garage.</summary>
public sealed class MainMenuUI : Component
{
    public CommonUI? common;
    public GarageMenuUI? garageMenu;

    public void HideAll()
    {
        common?.Object.Active = false;
        garageMenu?.Object.Active = false;
    }
}
