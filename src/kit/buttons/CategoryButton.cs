namespace Kestrum;

/// <summary>A tab that stands for one category of a list.</summary>
[Needs<MyButton>]
public sealed class CategoryButton : Component
{
    public int category;
    public bool isAvailable = true;
    public Label? text;

    /// <summary>Shown as long as it is not available.</summary>
    public SceneObject? lockedObject;

    MyButton? button;

    /// <summary>Also when it is not available: who listens decides.</summary>
    public event Action<CategoryButton>? OnClicked;

    public MyButton btn => button ??= Object.Get<MyButton>()!;

    protected override void OnStarted() => btn.AddMainCallback(Clicked);

    public void Clicked() => OnClicked?.Invoke(this);

    public void SetAvailable(bool available)
    {
        isAvailable = available;
        lockedObject?.Active = !available;
    }

    public void SetNormalMode(bool animated) => btn.SetChosen(false, animated);

    public void SetSelectedMode(bool animated)
    {
        Object.Active = true;
        btn.SetChosen(true, animated);
    }
}
