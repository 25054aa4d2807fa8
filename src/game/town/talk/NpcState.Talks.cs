namespace Kestrum;

public sealed partial class NpcState
{
    /// <summary>For his next talk.</summary>
    public DialogueTreeAsset? dialogueTree;

    /// <summary>A script has chosen it; nobody else does until that is over.</summary>
    public bool hasScriptedDialogue;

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
}
