namespace Kestrum;

/// <summary>A host's place on the career's way: won, open or still locked.</summary>
[Needs<MyButton>]
public sealed class CareerLevelCell : CanvasComponent
{
    const float ShakeBy = 6, ShakeSeconds = 0.06f;

    [Authored] Label texts = null!;
    [Authored] Image frame = null!;
    [Authored] SceneObject tape = null!, lockIcon = null!;
    [Authored] Color openColor, lockedColor, onTape;
    [Authored] Color openFrame, lockedFrame;

    bool isLocked;

    /// <summary>Counted from 0.</summary>
    [NotAuthored] public int LevelIndex { get; private set; }
    public MyButton btn => Object.Get<MyButton>()!;

    public void Show(int levelIndex, bool isLocked)
    {
        (LevelIndex, this.isLocked) = (levelIndex, isLocked);
        texts.Text = (levelIndex + 1).ToString(RLM.Culture);
        frame.Color = isLocked ? lockedFrame : openFrame;
        lockIcon.Active = isLocked;
        SetSelected(false);
    }

    public void SetSelected(bool isSelected)
    {
        tape.Active = isSelected;
        texts.Color = isSelected ? onTape : isLocked ? lockedColor : openColor;
    }

    /// <summary>No.</summary>
    public void AnimateLocked() => StartRoutine(Shaking());

    IEnumerator<Wait> Shaking()
    {
        for (int i = 0; i < 4; i++)
        {
            Rect.Shift = new Vector2(i % 2 == 0 ? ShakeBy : -ShakeBy, 0);
            yield return Wait.RealSeconds(ShakeSeconds);
        }
        Rect.Shift = Vector2.Zero;
    }
}
