namespace Kestrum;

/// <summary>
/// The hinge of a door. In the workshop it turns to where it is told; on the road an open one hangs loose on a
/// <see cref="DoorSwing"/>, until it falls shut.
/// </summary>
public sealed class CarDoor : Component, IEveryFrame
{
    const float DoorOpenRotationTime = 0.34f, DontCheckAutoCloseDelay = 2, ShutWithin = 1.5f, BetweenLooks = 0.2f;

    /// <summary>Of the way that it opens.</summary>
    const float ToStop = 0.66f;

    /// <summary>In degrees a frame, by a wall that the car moves along.</summary>
    const float PushedBy = 4;

    [Handed] internal readonly GameWorld world = null!;

    DoorSwing? swing;
    Routine? turning;
    float secondsUntilItMayShut;

    CarDoorPlayerDetector Detector => field ??= new CarDoorPlayerDetector(this);

    public EDoorType doorType;

    /// <summary>Whose door it is, with all that belongs to it.</summary>
    public SceneObject? car;
    public Quaternion openAngles = Quaternion.Identity, closedAngles = Quaternion.Identity;

    /// <summary>The least pitch in degrees, where something keeps it from closing; 0 is no limit.</summary>
    public float minAngle;
    public bool isOpen { get; private set; }
    public bool physicsActive { get; private set; }

    /// <summary>Those of the part that it moves.</summary>
    public CarPartFlags? Flags;

    public void Open()
    {
        SetOpen(true);
        PlaySound(opens: true);
        if (physicsActive)
        {
            secondsUntilItMayShut = DontCheckAutoCloseDelay;
            StartSwinging(kick: true);
        }
        else TurnTo(openAngles, null);
    }

    public void Close()
    {
        SetOpen(false);
        StopSwinging();
        TurnTo(closedAngles, PlayClosedSound);
    }

    /// <summary>An open hood is pushed up to its stop for as long as somebody needs the room below it.</summary>
    public void MakeRoom(bool isNeeded)
    {
        if (isOpen) TurnTo(isNeeded ? Quaternion.Slerp(closedAngles, openAngles, 1 + ToStop) : openAngles, null);
    }

    public void SetOpenAngle(bool open)
    {
        turning?.Stop();
        SetOpen(open);
        if (!open) StopSwinging();
        Transform.LocalRotation = open ? WidestFree() : closedAngles;
        AdjustMinAngle(minAngle);
    }

    /// <summary>Is seen to swing from shut to where it stands.</summary>
    public void SwingHere()
    {
        Quaternion here = Transform.LocalRotation;
        Transform.LocalRotation = closedAngles;
        PlaySound(opens: true);
        TurnTo(here, null);
    }

    /// <summary>A post of the lift may stand in its way.</summary>
    Quaternion WidestFree()
    {
        const int Steps = 12;
        for (int step = Steps; step > 0 && doorType == EDoorType.Door; step--)
        {
            Quaternion there = Quaternion.Slerp(closedAngles, openAngles, (float)step / Steps);
            if (!Detector.WallDetected(there)) return there;
        }
        return openAngles;
    }

    public void AdjustMinAngle(float angle)
    {
        Vector3 now = Transform.LocalAngles;
        if (angle != 0 && angle > now.X) Transform.LocalAngles = now with { X = angle };
    }

    /// <summary>From now on it hangs loose while it is open.</summary>
    public void ActivatePhysics()
    {
        physicsActive = true;
        if (isOpen) StartSwinging(kick: false);
    }

    public void DeactivatePhysics()
    {
        physicsActive = false;
        StopSwinging();
    }

    /// <summary>Before it comes off the car.</summary>
    public void Reset()
    {
        DeactivatePhysics();
        SetOpen(false);
        turning?.Stop();
    }

    protected override void OnCreated() => Enabled = false;

    public void EveryFrame(float seconds)
    {
        if (swing == null) return;
        Transform.LocalRotation = StoppedByWalls(swing, swing.LocalRotation);
        secondsUntilItMayShut -= seconds;
        if (secondsUntilItMayShut > 0 || DegreesBetween(Transform.LocalRotation, closedAngles) >= ShutWithin) return;

        SetOpen(false);
        StopSwinging();
        Transform.LocalRotation = closedAngles;
        PlayClosedSound();
    }

    Quaternion StoppedByWalls(DoorSwing swing, Quaternion next)
    {
        if (doorType != EDoorType.Door || !Detector.WallDetected(next)) return next;
        Quaternion now = Transform.LocalRotation;
        if (Detector.WallDetected(now)) now = Quaternion.Slerp(now, closedAngles, MathF.Min(PushedBy / MathF.Max(DegreesBetween(now, closedAngles), PushedBy), 1));
        swing.StopAt(now);
        return now;
    }

    void SetOpen(bool open)
    {
        isOpen = open;
        Flags?.isOpen = open;
    }

    void StartSwinging(bool kick)
    {
        turning?.Stop();
        swing ??= DoorSwing.Hang(this);
        if (kick) swing.Kick();
        Enabled = true;
    }

    void StopSwinging()
    {
        Enabled = false;
        swing?.Remove();
        swing = null;
    }

    void TurnTo(Quaternion target, Action? whenThere)
    {
        turning?.Stop();
        if (Object.ActiveInTree) turning = StartRoutine(Turning(target, whenThere));
        else Transform.LocalRotation = target;
    }

    IEnumerator<Wait> Turning(Quaternion target, Action? whenThere)
    {
        Quaternion start = Transform.LocalRotation;
        for (float elapsed = 0; elapsed < DoorOpenRotationTime; elapsed += Stage.Clock.FrameSeconds)
        {
            Quaternion next = Quaternion.Slerp(start, target, elapsed / DoorOpenRotationTime);
            // Ajar counts as open, so whoever leaves it that way can get in and out all the same.
            while (doorType == EDoorType.Door && (Detector.PlayerDetected(next) || isOpen && Detector.WallDetected(next)))
            {
                bool meetsPlayer = Detector.PlayerDetected(next);
                if (meetsPlayer && isOpen) Detector.AskAside(next, Stage.Clock.FrameSeconds);
                yield return meetsPlayer ? Wait.Frame : Wait.Seconds(BetweenLooks); // walls seldom leave
            }
            TurnIfAllowed(next);
            yield return Wait.Frame;
        }
        TurnIfAllowed(target);
        whenThere?.Invoke();
    }

    void PlayClosedSound() => PlaySound(opens: false);

    void PlaySound(bool opens) => world.asmSounds?.PlayCarDoor(doorType, opens, Transform.Position);

    void TurnIfAllowed(Quaternion rotation)
    {
        if (minAngle == 0 || Angles.Of(rotation).X > minAngle) Transform.LocalRotation = rotation;
    }

    static float DegreesBetween(Quaternion a, Quaternion b) =>
        2 * MathF.Acos(Math.Min(MathF.Abs(Quaternion.Dot(a, b)), 1)) * 180 / MathF.PI;
}
