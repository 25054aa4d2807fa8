namespace Kestrum;

/// <summary>Opens and closes a panel; its arrow shows the way it will go.</summary>
public sealed class HideShowBtn : MyButton
{
    public Image directionImage = null!;
    [NotAuthored] public bool isShown = true;

    public void SetOpenMode() => Show(false, 180);
    public void SetCloseMode() => Show(true, 0);

    void Show(bool shown, float turn)
    {
        isShown = shown;
        directionImage.Transform.LocalAngles = new Vector3(0, turn, 0);
    }
}
