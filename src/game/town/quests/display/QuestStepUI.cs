namespace Kestrum;

/// <summary>A step of a job: behind him, on tape, or still to come.</summary>
public sealed class QuestStepUI : Component
{
    [Authored] Image icon = null!;
    [Authored] Label text = null!;
    [Authored] SceneObject tape = null!;
    [Authored] Sprite done = null!;
    [Authored] Color usual, onTape, good;

    public void Show(string what, Sprite how, int order)
    {
        tape.Active = order == 0;
        (text.Text, text.Color) = (what, order == 0 ? onTape : usual);
        (icon.Sprite, icon.Color) = order < 0 ? (done, good) : (how, order == 0 ? onTape : usual);
    }
}
