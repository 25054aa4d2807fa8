namespace Kestrum;

/// <summary>Moves a line of equally wide items by whole items, with two buttons or from code; the player may drag it as well.</summary>
public sealed class LeftRightLineScroll : Component, IPointerDown
{
    const float CompareThresholdPercent = 0.05f, SecondsOfMove = 0.25f;

    [Authored] MyButton? leftBtn;
    [Authored] MyButton? rightBtn;
    [Authored] ScrollView scrollRect = null!;

    /// <summary>Of an item with its gap.</summary>
    [Authored] float sizePerUnit = 100;

    Routine? moving;
    int count;

    public void SetCount(int count) => this.count = count;

    public void OnBtnLeft() => MoveTo(MathF.Ceiling(Offset / sizePerUnit - CompareThresholdPercent) - 1);
    public void OnBtnRight() => MoveTo(MathF.Floor(Offset / sizePerUnit + CompareThresholdPercent) + 1);

    /// <summary>Brings an item into sight, with the one before it.</summary>
    public void ScrollToIndex(int index) => MoveTo(Math.Clamp(index, 0, Math.Max(count - 1, 0)) - 1);

    /// <summary>At once, as the first one in sight.</summary>
    public void FocusOnIndex(int index)
    {
        StopMoving();
        Offset = index * sizePerUnit;
    }

    public void StopMoving() => moving?.Stop();
    void IPointerDown.PointerDown(Pointer pointer) => StopMoving();

    protected override void OnEnabled()
    {
        leftBtn?.AddMainCallback(OnBtnLeft);
        rightBtn?.AddMainCallback(OnBtnRight);
    }

    protected override void OnDisabled()
    {
        leftBtn?.RemoveMainCallback(OnBtnLeft);
        rightBtn?.RemoveMainCallback(OnBtnRight);
    }

    float Offset
    {
        get => scrollRect.Offset.X;
        set => scrollRect.Offset = new Vector2(value, 0);
    }

    void MoveTo(float item)
    {
        StopMoving();
        float from = Offset, to = Math.Clamp(item * sizePerUnit, 0, scrollRect.Range.X);
        moving = StartRoutine(AnimationCoroutines.Over(Stage.Clock, SecondsOfMove, share => Offset = float.Lerp(from, to, Ease.OutCubic.At(share)), isRealTime: true));
    }
}
