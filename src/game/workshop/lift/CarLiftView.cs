namespace Kestrum;

/// <summary>The two-post lift: a platform that goes up and down between its limits, in meters.</summary>
public sealed class CarLiftView : Component
{
    const float High = 0.75f, Low = 0.2f;

    Routine? moving;

    /// <summary>Close enough to an end to count as there.</summary>
    public const float TooSmallDistance = 0.005f;

    /// <summary>Meters a second, while a button is held.</summary>
    public float moveSpeed = 0.25f;

    /// <summary>Seconds of a movement that nobody holds a button for.</summary>
    public float moveTime = 0.25f;

    /// <summary>The buttons show within this distance of the approach point.</summary>
    public float mintApproachDistance = 1;
    public Vector2 moveLimits = new(0, 1.5f);
    public Transform movable = null!, carCenter = null!, approachPoint = null!;

    /// <summary>The post with the buttons that raise and lower it.</summary>
    public Transform switches = null!;

    /// <summary>Nobody may stand here while it comes down.</summary>
    public Box boxForOverlaps = new();

    /// <summary>What the floor throws up at a raised car, where no other lamp reaches. Below one that hangs low it is dark.</summary>
    public Lamp? lightFromFloor;
    public float brightnessFromFloor;
    public LayerMask playerMask;
    public List<Collider> arms = [];
    public List<Collider> colliders = [];

    /// <summary>Puts the car back on its arms, whoever moved them.</summary>
    internal Action? CarryAlong;

    /// <summary>After every step that a button moved it.</summary>
    public event Action<ECommand, float>? OnChangeHeight;

    [NotAuthored] public bool isLoweredAllTheWay { get; private set; } = true;

    public float CurrentHeight => movable.LocalPosition.Y;
    public float GetY() => CurrentHeight;

    public void SetY(float height)
    {
        bool heldCar = !isLoweredAllTheWay;
        movable.LocalPosition = movable.LocalPosition with { Y = height };
        isLoweredAllTheWay = height <= moveLimits.X + TooSmallDistance;
        lightFromFloor?.Brightness = brightnessFromFloor * Math.Clamp(height / moveLimits.Y, 0, 1);
        if (heldCar || !isLoweredAllTheWay) CarryAlong?.Invoke();
    }

    public void SetLowestPointAndOn() => Lower(solid: true);
    public void SetLowestPointAndOff() => Lower(solid: false);

    public void SetCollidersState(bool on)
    {
        foreach (Collider collider in colliders) collider.Enabled = on;
    }

    public bool CanMoveUp() => MathF.Abs(CurrentHeight - moveLimits.Y) > TooSmallDistance;
    public bool CanMoveDown() => MathF.Abs(CurrentHeight - moveLimits.X) > TooSmallDistance;

    /// <summary>High enough to work under the car.</summary>
    public bool IsAtHighPos() => CurrentHeight >= High * moveLimits.Y;
    public bool IsAtLowPos() => CurrentHeight <= Low * moveLimits.Y;

    /// <summary>Whoever looks for his way meanwhile goes round its arms, since they may rise before he is there.</summary>
    public void WithArmsAsWalls(Action look)
    {
        foreach (Collider arm in arms) arm.StopsPeople = true;
        look();
        foreach (Collider arm in arms) arm.StopsPeople = false;
    }

    public void MoveTo(float endPos, Action? callback)
    {
        moving?.Stop();
        moving = StartRoutine(Moving(endPos, callback));
    }

    internal void TellHeight() => OnChangeHeight?.Invoke(ECommand.ChangeHeightCarLift, CurrentHeight);

    void Lower(bool solid)
    {
        SetY(moveLimits.X);
        SetCollidersState(solid);
    }

    IEnumerator<Wait> Moving(float endPos, Action? callback)
    {
        float start = CurrentHeight;
        for (float elapsed = 0; elapsed < moveTime; elapsed += Stage.Clock.FrameSeconds)
        {
            SetY(float.Lerp(start, endPos, elapsed / moveTime));
            yield return Wait.Frame;
        }
        SetY(endPos);
        yield return Wait.Frame;
        callback?.Invoke();
    }
}
