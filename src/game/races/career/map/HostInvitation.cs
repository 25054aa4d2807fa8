namespace Kestrum;

/// <summary>A card beside the garage's menu: somebody wants to race whom the player has never raced to the end.</summary>
public sealed class HostInvitation : Component
{
    [Handed] readonly GameWorld world = null!;
    [Authored] SceneObject card = null!;
    [Authored] Image face = null!;
    [Authored] Label hostName = null!;
    [Authored] LocalizedTextPrinter words = null!;
    [Authored] Narrator voice = null!;

    bool isHeard;

    protected override void OnEnabled()
    {
        // The menu wakes once before the career is there.
        if (world is not { sm: { } machine } || !machine.HasState<StateCareerMenu>()) return;
        CareerData career = world.ds.GetData<CareerData>()!;
        List<LevelData> levels = career.chapters[career.chapterIndex].levels;
        int waiting = levels.FindIndex(static level => level.isUnlocked && !level.IsCompleted() && level.races.TrueForAll(static race => race is { bestPlace: 0, completedCount: 0 }));
        ECarID ready = PlayersCar.FindReady(world);
        if (waiting < 0 || ready == ECarID.None) return;
        LevelMeta host = world.careerDb.chapters[career.chapterIndex].levels[waiting];
        (face.Sprite, hostName.Text) = (host.characterIcon, RLM.Translate(host.hostName));
        // He speaks of the car that stands there, so it had better drive.
        string line = waiting == 0 && ready == world.Data.gpd.carId ? "race_first_invitation" : "race_invitation";
        words.TranslatePrintNow(line);
        card.Active = true;
        card.Get<GarageWay>()!.Leaving = () => (career.levelIndex, career.raceIndex) = (waiting, levels[waiting].NextRace());
        // Once: he also stands there whenever another page closes.
        if (!isHeard) voice.Say(host.hostName, line);
        isHeard = true;
    }

    protected override void OnDisabled()
    {
        voice.Stop();
        card.Active = false;
    }
}
