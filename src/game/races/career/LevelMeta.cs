namespace Kestrum;

/// <summary>One host of the career, with the races he invites to.</summary>
public sealed class LevelMeta : Asset, IChecked
{
    public List<RaceMeta> raceMetas = [];

    /// <summary>Texts by their keys.</summary>
    public string locationName = "", hostName = "";
    public Sprite characterIcon = null!;

    /// <summary>What the host says when somebody comes for the first time.</summary>
    public LevelDialogueData dialogueData = null!;

    /// <summary>And later on.</summary>
    public Dictionary<EHostTalk, LevelDialogueData> talks = [];

    /// <summary>How good the rivals' copies of the player's car are; 1 is as good as his.</summary>
    public float globalModifier = 1;

    /// <summary>How well they drive, of what they could do.</summary>
    public float skill = 1;

    void IChecked.Check(Complaints complaints)
    {
        RLM.CheckText(complaints, nameof(locationName), locationName);
        RLM.CheckText(complaints, nameof(hostName), hostName);
    }
}
