namespace Kestrum;

/// <summary>A cell with a picture or icon, a name and a value, such as a car with its price.</summary>
public class PictureCell : SelectableCell
{
    [Authored] protected Image image = null!;
    [Authored] Label text = null!;
    [Authored] Label? value;

    /// <summary>Over the picture: only what has a color of its own, in white.</summary>
    [Authored] Image? paint;

    /// <summary>The same for what has another color than the rest.</summary>
    [Authored] Image? accent;
    [Authored] SceneObject? lockedObject;
    [Authored] SceneObject? ownedObject;

    public void Show(Sprite? picture, string name, string itsValue = "")
    {
        image.Sprite = picture;
        text.Text = name;
        value?.Text = itsValue;
    }

    /// <summary>Without one it keeps the color of its picture.</summary>
    public void ShowPaint(Sprite? painted, Color color) => Lay(paint, painted, color);
    public void ShowAccent(Sprite? painted, Color color) => Lay(accent, painted, color);

    /// <summary>A locked one can still be looked at.</summary>
    public void ShowState(bool isLocked, bool isOwned)
    {
        lockedObject?.Active = isLocked;
        ownedObject?.Active = isOwned;
        btn.SetColorInteractable(!isLocked);
    }

    static void Lay(Image? over, Sprite? painted, Color color)
    {
        if (over == null) return;
        over.Object.Active = painted != null;
        (over.Sprite, over.Color) = (painted, color);
    }
}
