namespace Kestrum;

/// <summary>A cell with a picture or icon, a name and a value, such as a car with its price.</summary>
public class PictureCell : SelectableCell
{
    [Authored] protected Image image = null!;
    [Authored] Label text = null!;
    [Authored] Label? value;

    /// <summary>Over the picture: only what has a color of its own, in white.</summary>
    [Authored] Image? paint;
    [Authored] SceneObject? lockedObject;
    [Authored] SceneObject? ownedObject;

    public void Show(Sprite? picture, string name, string itsValue = "")
    {
        image.Sprite = picture;
        text.Text = name;
        value?.Text = itsValue;
    }

    /// <summary>Without one it keeps the color of its picture.</summary>
    public void ShowPaint(Sprite? painted, Color color)
    {
        if (paint == null) return;
        paint.Object.Active = painted != null;
        (paint.Sprite, paint.Color) = (painted, color);
    }

    /// <summary>A locked one can still be looked at.</summary>
    public void ShowState(bool isLocked, bool isOwned)
    {
        lockedObject?.Active = isLocked;
        ownedObject?.Active = isOwned;
        btn.SetColorInteractable(!isLocked);
    }
}
