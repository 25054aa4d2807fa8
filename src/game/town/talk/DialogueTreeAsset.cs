namespace Kestrum;

/// <summary>A talk with answers. Its own check walks every way through it.</summary>
public sealed class DialogueTreeAsset : Asset, IChecked
{
    public DialogueTree tree = new();

    void IChecked.Check(Complaints complaints) => new TalkCheck(tree, complaints).Run();
}
