namespace Kestrum;

/// <summary>One thing that a button does right now: its key, an icon and a word.</summary>
public sealed class CommandButton : Component
{
    [Authored] Image icon = null!;
    [Authored] LocalizedTextPrinter word = null!;
    [Authored] SceneObject asked = null!;

    string? shownWord;

    public void Show(Sprite? picture, string wordId)
    {
        Object.Active = true;
        icon.Sprite = picture;
        if (wordId == shownWord) return;
        shownWord = wordId;
        word.textIdOnAwake = wordId;
        word.TranslatePrintNow(wordId);
    }

    /// <summary>Glows while the guide waits for just this.</summary>
    public void BeAsked(bool isAsked) => asked.Active = isAsked;

    public void Hide() => Object.Active = false;
}
