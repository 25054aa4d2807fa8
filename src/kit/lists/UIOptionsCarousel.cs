namespace Kestrum;

/// <summary>Items that go round: one large in the centre, its neighbours small beside it.</summary>
public sealed class UIOptionsCarousel : Component, IEveryFrame
{
    /// <summary>Without a move for so long, it moves by itself; 0 leaves that to the player.</summary>
    public float autoScrollingDelay;

    [Authored] float animationTime = 0.3f;
    [Authored] float sidesScale = 0.7f;
    [Authored] float centerScale = 1;

    /// <summary>How far the neighbours are from the centre.</summary>
    [Authored] float sidesDistance = 300;
    [Authored] MyButton? leftBtn;
    [Authored] MyButton? rightBtn;

    readonly List<CarouselElement> elements = new(10);
    int index;
    bool isAnimating;
    float timeBeforeAuto;

    public event Action? OnNewItemChosen;

    public int chosenIndex => index;
    public CarouselElement? currentObject => elements.ElementAtOrDefault(index);
    public CarouselElement nextRightObject => elements[CorrectCircularIndex(index + 1)];
    public CarouselElement nextLeftObject => elements[CorrectCircularIndex(index - 1)];

    /// <summary>Then choose one with <see cref="SetIndex"/>.</summary>
    public void Init(IEnumerable<CarouselElement> items)
    {
        elements.Clear();
        elements.AddRange(items);
    }

    public void SetIndex(int newIndex)
    {
        index = CorrectCircularIndex(newIndex);
        LayOut();
        OnNewItemChosen?.Invoke();
    }

    /// <summary>The previous one comes in from the left.</summary>
    public void LeftToRight() => Move(-1);

    /// <summary>The next one comes in from the right.</summary>
    public void RightToLeft() => Move(1);

    public void ResetAutoScrollTimer() => timeBeforeAuto = autoScrollingDelay;

    protected override void OnEnabled()
    {
        isAnimating = false;
        ResetAutoScrollTimer();
        leftBtn?.AddMainCallback(LeftToRight);
        rightBtn?.AddMainCallback(RightToLeft);
        if (elements.Count > 0) LayOut();
    }

    protected override void OnDisabled()
    {
        leftBtn?.RemoveMainCallback(LeftToRight);
        rightBtn?.RemoveMainCallback(RightToLeft);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (autoScrollingDelay <= 0 || isAnimating || elements.Count < 2) return;
        timeBeforeAuto -= seconds;
        if (timeBeforeAuto < 0) LeftToRight();
    }

    int CorrectCircularIndex(int any) => elements.Count == 0 ? 0 : (any + elements.Count) % elements.Count;

    /// <summary>Of an item from the centre: 0, -1 and 1 are seen. Of two items, the other one is on the right.</summary>
    int PlaceOf(int item)
    {
        int place = CorrectCircularIndex(item - index);
        return place == elements.Count - 1 && elements.Count > 2 ? -1 : place;
    }

    void LayOut()
    {
        for (int i = 0; i < elements.Count; i++)
        {
            int place = PlaceOf(i);
            if (place is < -1 or > 1) elements[i].Off();
            else Put(i, place);
        }
        elements[index].On();
        elements[index].Object.SiblingIndex = int.MaxValue; // over its neighbours
    }

    void Move(int step)
    {
        if (isAnimating || elements.Count < 2) return;
        ResetAutoScrollTimer();
        int old = index;
        index = CorrectCircularIndex(index + step);
        for (int i = 0; i < elements.Count; i++)
            if (i != old && i != index)
                elements[i].Off();
        elements[old].Close(step < 0);
        elements[index].Show(step < 0);
        elements[index].Object.SiblingIndex = int.MaxValue;
        isAnimating = true;
        StartRoutine(AnimationCoroutines.Over(Stage.Clock, animationTime, share =>
        {
            float eased = Ease.OutCubic.At(share);
            Put(old, -step * eased);
            Put(index, step * (1 - eased));
        }, () =>
        {
            isAnimating = false;
            LayOut();
            OnNewItemChosen?.Invoke();
        }, isRealTime: true));
    }

    void Put(int item, float place)
    {
        elements[item].Object.Active = true;
        elements[item].Rect.Position = new Vector2(place * sidesDistance, 0);
        elements[item].Transform.LocalScale = new Vector3(float.Lerp(centerScale, sidesScale, MathF.Abs(place)));
    }
}
