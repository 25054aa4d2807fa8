namespace Kestrum;

/// <summary>What people say one after the other, with nothing to choose.</summary>
public sealed class LevelDialogueData : Asset, IChecked
{
    public List<CharacterDialogue> characterDialogues = [];

    void IChecked.Check(Complaints complaints)
    {
        foreach (CharacterDialogue speaker in characterDialogues)
        {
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

    /// <summary>Shown as it stands: names are the same in all languages.</summary>
    public string characterName = "";

    /// <summary>Texts by their keys.</summary>
    public List<string> lines = [];
}
