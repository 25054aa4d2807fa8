namespace Kestrum;

/// <summary>A hand that shows the player what to press, or where to drag. A new order replaces the one before.</summary>
public sealed class TutorialHand : CanvasComponent, IEveryFrame
{
    [Authored] Rect movableInternal = null!;

    /// <summary>Pixels of the canvas in a second.</summary>
    [Authored] float moveSpeed = 900;
    [Authored] float downScale = 0.85f;
    [Authored] float clickTime = 0.25f;
    [Authored] float upTime = 0.35f;
    [Authored] float clickAnimMoveTime = 1.2f;
    [Authored] float clickAnimMoveDistance = 35;

    Tween? seqScaling, seqMoving;
    Func<Vector2?>? followed;
    float untilThere;

    public void On() => Object.Active = true;

    public void Off()
    {
        StopAllActions();
        Object.Active = false;
    }

    public void StopAllActions()
    {
        followed = null;
        StopMoving();
        StopScaling();
    }

    public void StopMoving() => seqMoving?.Kill();
    public void StopScaling() => seqScaling?.Kill();

    public void WarpTo(Vector2 position)
    {
        StopMoving();
        Rect.Position = position;
    }

    public void MoveTo(Vector2 position) => MoveTo(position, TimeTo(position));

    public void MoveTo(Vector2 position, float time)
    {
        StopAllActions();
        seqMoving = Rect.MoveTo(position, time).With(Ease.OutCubic);
    }

    public void MoveToAndLoopClicking(Vector2 position)
    {
        StopAllActions();
        seqMoving = Rect.MoveTo(position, TimeTo(position)).With(Ease.Linear).OnEnd(BeginClickingLoop);
    }

    /// <summary>There and back, for drags.</summary>
    public void MoveBetween(Vector2 pos1, Vector2 pos2, float time)
    {
        StopAllActions();
        WarpTo(pos1);
        Transform.LocalScale = Vector3.One;
        seqMoving = Rect.MoveTo(pos2, time).With(Ease.OutCubic).LoopForever(LoopStyle.Yoyo);
    }

    public void LoopClicking(Vector2 position)
    {
        StopAllActions();
        WarpTo(position);
        BeginClickingLoop();
    }

    public void BeginClickingLoop()
    {
        StopScaling();
        Transform.LocalScale = Vector3.One;
        Sequence taps = Stage.Tweens.Sequence(Object);
        taps.Append(Transform.ScaleTo(new Vector3(downScale), clickTime).With(Ease.OutCubic)).Append(Transform.ScaleTo(Vector3.One, upTime).With(Ease.OutCubic));
        seqScaling = taps.LoopForever();
    }

    /// <summary>Bobs up and down where it is.</summary>
    public void BeginMovingClickAnimationLoop()
    {
        StopScaling();
        movableInternal.Shift = Vector2.Zero;
        Sequence bobs = Stage.Tweens.Sequence(Object);
        bobs.Append(movableInternal.ShiftTo(new Vector2(0, clickAnimMoveDistance), 0.65f * clickAnimMoveTime).With(Ease.InOutSine))
            .Append(movableInternal.ShiftTo(Vector2.Zero, 0.45f * clickAnimMoveTime).With(Ease.InOutSine));
        seqScaling = bobs.LoopForever();
    }

    /// <summary>Stays on something of the screen, wherever it goes.</summary>
    public void LoopClickingTracking(Rect point, Vector2 offset, float moveToPointTime) =>
        Follow(() => point.IsAlive() ? point.OnScreen.Center / Rect.Canvas!.Scale + offset : null, moveToPointTime);

    /// <summary>The same, bobbing instead of tapping.</summary>
    public void ParentAndMoveAnimateClicking(Rect point, Vector2 offset)
    {
        Follow(() => point.IsAlive() ? Beside(point, offset) : null, 0);
        BeginMovingClickAnimationLoop();
    }

    /// <summary>A button at the very bottom has no room below it: there the hand lies on its side, and points from the left.</summary>
    Vector2 Beside(Rect point, Vector2 offset)
    {
        (float scale, Vector2 middle) = (Rect.Canvas!.Scale, point.OnScreen.Center / Rect.Canvas.Scale);
        bool isCutOff = (middle + offset).Y < Rect.Area.Size.Y * Rect.Pivot.Y;
        Transform.LocalRotation = isCutOff ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.PI / 2) : Quaternion.Identity;
        return isCutOff ? new Vector2(point.OnScreen.Min.X / scale, middle.Y) : middle + offset;
    }

    /// <summary>Stays on something in the world; out of sight it rests where it is.</summary>
    public void LoopClickingTrackingWorld(Transform worldPoint, Vector3 worldOffset, float moveToPointTime) =>
        Follow(() => Stage.Drawing.Camera?.ToScreen(worldPoint.Position + worldOffset) is { Z: > 0 } seen ? new Vector2(seen.X, seen.Y) / Rect.Canvas!.Scale : null, moveToPointTime);

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (followed?.Invoke() is not { } goal) return;
        // As much of the way as this frame has of the time that is left.
        Rect.Position = untilThere > seconds ? Vector2.Lerp(Rect.Position, goal, seconds / untilThere) : goal;
        untilThere -= seconds;
    }

    protected override void OnStarted()
    {
        Rect.AnchorMin = Rect.AnchorMax = Vector2.Zero;
        Rect.KeepsPlace = true;
    }

    void Follow(Func<Vector2?> goal, float seconds)
    {
        StopAllActions();
        (followed, untilThere) = (goal, seconds);
        BeginClickingLoop();
    }

    float TimeTo(Vector2 position) => Vector2.Distance(Rect.Position, position) / moveSpeed;
}
