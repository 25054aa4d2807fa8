namespace Kestrum;

/// <summary>What people say one after the other, with nothing to choose.</summary>
public sealed class LevelDialogueData : Asset, IChecked
{
    public List<CharacterDialogue> characterDialogues = [];

    /// <summary>All of them in one go, in the player's language.</summary>
    public string Words => string.Join(" ", characterDialogues.SelectMany(static speaker => speaker.lines).Select(RLM.Translate));

    void IChecked.Check(Complaints complaints)
    {
        foreach (CharacterDialogue speaker in characterDialogues)
        {
            RLM.CheckText(complaints, nameof(speaker.characterName), speaker.characterName);
            if (speaker.lines.Count == 0) complaints.Add("lines", "everybody who comes must say something");
            foreach (string line in speaker.lines) RLM.CheckText(complaints, "lines", line);
        }
    }
}

[Authored]
public sealed class CharacterDialogue
{
    /// <summary>None for those who stand before the player anyway.</summary>
    public Sprite? characterSprite;

    /// <summary>The key of a text: other scripts write names in their own letters.</summary>
    public string characterName = "";

    /// <summary>Texts by their keys.</summary>
    public List<string> lines = [];
}
