namespace Kestrum;

/// <summary>One thing that a button does right now: its key, an icon and a word.</summary>
public sealed class CommandButton : Component
{
    [Authored] Image icon = null!;
    [Authored] LocalizedTextPrinter word = null!;
    [Authored] SceneObject asked = null!;
    [Authored] KeyHint key = null!;

    (string Keyboard, string Pad) usual;
    (string Word, string Thing) shown;

    /// <param name="thingId">For a word with a place for its name.</param>
    public void Show(Sprite? picture, string wordId, string thingId = "")
    {
        Object.Active = true;
        icon.Sprite = picture;
        if (shown == (wordId, thingId)) return;
        shown = (wordId, thingId);
        word.textIdOnAwake = wordId;
        if (thingId == "") word.TranslatePrintNow(wordId);
        else word.TranslatePrintWithReplace(wordId, RLM.Translate(thingId));
    }

    /// <summary>Where a key of its own does the same, that is the one to learn.</summary>
    public void ShowKey((string Keyboard, string Pad)? own)
    {
        if (usual == default) usual = (key.keyboard, key.pad);
        (string keyboard, string pad) = own ?? usual;
        if (key.keyboard == keyboard) return;
        (key.keyboard, key.pad) = (keyboard, pad);
        key.Refresh();
    }

    /// <summary>Glows while the guide waits for just this.</summary>
    public void BeAsked(bool isAsked) => asked.Active = isAsked;

    public void Hide() => Object.Active = false;
}
