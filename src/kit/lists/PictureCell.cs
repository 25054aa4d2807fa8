namespace Kestrum;

/// <summary>A cell with a picture or icon, a name and a value, such as a car with its price.</summary>
public class PictureCell : SelectableCell
{
    [Authored] protected Image image = null!;
    [Authored] Label text = null!;
    [Authored] Label? value;
    [Authored] SceneObject? lockedObject;
    [Authored] SceneObject? ownedObject;

    public void Show(Sprite? picture, string name, string itsValue = "")
    {
        image.Sprite = picture;
        text.Text = name;
        value?.Text = itsValue;
    }

    /// <summary>A locked one can still be looked at.</summary>
    public void ShowState(bool isLocked, bool isOwned)
    {
        lockedObject?.Active = isLocked;
        ownedObject?.Active = isOwned;
        btn.SetColorInteractable(!isLocked);
    }
}
