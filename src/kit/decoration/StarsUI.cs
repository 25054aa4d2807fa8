namespace Kestrum;

/// <summary>One to five stars for how hard something is.</summary>
public sealed class StarsUI : Component
{
    [Authored] List<Image> stars = [];
    [Authored] Color lit, unlit;

    public void Show(int difficulty) => Show(difficulty, lit);

    public void Show(int difficulty, Color litNow)
    {
        for (int i = 0; i < stars.Count; i++) stars[i].Color = i < difficulty ? litNow : unlit;
    }
}
