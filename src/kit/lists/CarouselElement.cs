namespace Kestrum;

/// <summary>One item of a carousel; it hears when it comes to the centre and when it leaves.</summary>
public class CarouselElement : CanvasComponent
{
    /// <summary>Marks it as the chosen one, such as a dot of a page indicator.</summary>
    [Authored] SceneObject? pointHighlight;

    public virtual void Show(bool leftToRight) => On();
    public virtual void Close(bool leftToRight) => pointHighlight?.Active = false;

    public virtual void On() => SetActive(true);
    public virtual void Off() => SetActive(false);

    void SetActive(bool active)
    {
        Object.Active = active;
        pointHighlight?.Active = active;
    }
}
