namespace Kestrum;

/// <summary>Which scene is meant by each place of the game.</summary>
public sealed class SceneDB : Asset, IChecked
{
    public string loading = "loading", mainMenu = "main_menu", painting = "painting", cityScene = "driving", driving = "driving", racing = "racing";

    /// <summary>The workshop, with the yard around it.</summary>
    public string desert = "desert";
    public string repairOrder = "repair_order", driveArena = "arena";

    void IChecked.Check(Complaints complaints)
    {
        foreach (string scene in new[] { mainMenu, painting, cityScene, racing, desert, repairOrder })
            if (complaints.Content.Has($"scenes/{scene}"))
                RLM.CheckText(complaints, "", $"loading_{scene}");
    }
}
