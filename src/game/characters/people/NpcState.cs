namespace Kestrum;

/// <summary>What somebody in town is up to, and what he would say. Nothing of it is saved.</summary>
public sealed class NpcState
{
    public NpcFlags Flags;

    /// <summary>For his next talk.</summary>
    public DialogueTreeAsset? dialogueTree;

    /// <summary>A script has chosen it; nobody else does until that is over.</summary>
    public bool hasScriptedDialogue;

    /// <summary>Into which he gets, or out of which.</summary>
    public CarView? stagedCar;

    /// <summary>How often he was spoken to; he begins differently each time.</summary>
    public int talks;

    /// <summary>For scripts. Without a talk he goes back to his own.</summary>
    public void SetDialogue(DialogueTreeAsset? asset)
    {
        hasScriptedDialogue = asset != null;
        Offer(asset);
    }

    public void Offer(DialogueTreeAsset? asset)
    {
        dialogueTree = asset;
        Flags.CanTalk = asset != null;
        (Flags.HasActiveQuest, Flags.CanGiveQuest, Flags.CanSubmitQuest) = asset == null ? default : (asset.tree.isDuringActiveQuest, asset.tree.canTakeQuest, asset.tree.canSubmitQuest);
    }

    public void StageSitIntoCar(CarView car) => (stagedCar, Flags.StagedToSitInCar) = (car, true);
    public void StageExitFromCar(CarView car) => (stagedCar, Flags.StagedToExitOutOfCar) = (car, true);
}
