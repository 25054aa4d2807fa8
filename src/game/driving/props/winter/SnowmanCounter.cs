/*
 * Counts the broken StreetLights below snowmen and reveals the trophy head at the last one.
 * OnStarted hides the head, sets the total and subscribes CallbackKill, which every broken one
 * then calls. Updated fires after each change, so listeners read finished counts.
 */
namespace Kestrum;

/// <summary>Who has knocked all of them down may talk to one about it.</summary>
public sealed class SnowmanCounter : Component
{
    [Handed] readonly WorldData data = null!;
    public SnowmanTrophy trophyHead = null!;

    /// <summary>Below this stand the snowmen.</summary>
    public SceneObject snowmen = null!;
    public PresentUI present = null!;

    [NotAuthored] public int countKilled { get; private set; }
    [NotAuthored] public int countTotal { get; private set; }

    public event Action? Updated;

    protected override void OnStarted()
    {
        trophyHead.Object.Active = false;
        List<StreetLight> all = [];
        // Inactive ones count as well, so the total does not depend on what is switched on at the
        // start.
        snowmen.GetInTree(all, includeInactive: true);
        (countKilled, countTotal) = (0, all.Count);
        foreach (StreetLight snowman in all) snowman.BrokenCallback += CallbackKill;
        Updated?.Invoke();
    }

    public void CallbackKill(StreetLight snowman)
    {
        countKilled++;
        // Equality lets the reward come once, on the kill that reaches the total.
        if (countKilled == countTotal)
        {
            trophyHead.Object.Active = true;
            if (!data.gpd.didTakePresent2025)
            {
                trophyHead.canTalkTo = true;
                present.ShowGoToGarage();
            }
        }
        Updated?.Invoke();
    }
}
