namespace Kestrum;

/// <summary>A wheel of fortune: it winds up, spins, runs a little too far and settles on the chosen sector.</summary>
public sealed class SpinWheel : Component, IChecked
{
    [Authored] float mainTime = 3;
    [Authored] float startSpeed = 500;
    [Authored] float endSpeed = 50;
    [Authored] float overrunAngle = 20;
    [Authored] float finalSpeed = 10;

    /// <summary>How fast it rolls back, by the share of the way that is left.</summary>
    [Authored] Curve finalAnimationCurve = SpeedCurve.Even;
    [Authored] float loadAngle = 10;
    [Authored] float loadTime = 1;
    [Authored] float afterLoadDelay = 0.15f;

    /// <summary>The middle of each sector, in degrees.</summary>
    [Authored] List<float> sectors = [];
    [Authored] Transform rotatable = null!;

    Routine? spinning;

    public void SpinToIndex(int index, Action? rollbackStartCallback, Action? stopCallback)
    {
        if (!MiscUtils.IsValidIndex(sectors, index))
        {
            Clog.Log($"[SpinWheel] {index} is outside range!!");
            return;
        }
        StopSpinning();
        spinning = StartRoutine(Spinning(sectors[index], rollbackStartCallback, stopCallback));
    }

    public void StopSpinning() => spinning?.Stop();
    public float GetAngle() => rotatable.LocalAngles.Z;
    public void SetAngle(float angle) => rotatable.LocalAngles = new Vector3(0, 0, angle);

    void IChecked.Check(Complaints complaints) => SpeedCurve.Check(complaints, nameof(finalAnimationCurve), finalAnimationCurve);

    IEnumerator<Wait> Spinning(float center, Action? onRollback, Action? onStop)
    {
        const float turnBackTime = 0.25f;
        float start = GetAngle();
        if (start != 0) yield return Wait.For(AnimationCoroutines.Over(Stage.Clock, turnBackTime, share => SetAngle(start * (1 - share))));
        yield return Wait.For(AnimationCoroutines.Over(Stage.Clock, loadTime, share => SetAngle(loadAngle * Ease.OutCubic.At(share))));
        yield return Wait.Seconds(afterLoadDelay);

        // The speed falls evenly, so the way is known ahead: as many turns as fit, and then on to the sector.
        float meanSpeed = (startSpeed + endSpeed) / 2, way = mainTime * meanSpeed;
        way += Around(center + overrunAngle - loadAngle - way);
        float seconds = way / meanSpeed;
        yield return Wait.For(AnimationCoroutines.Over(Stage.Clock, seconds, share =>
            SetAngle(loadAngle + seconds * share * (startSpeed + (endSpeed - startSpeed) * share / 2))));

        onRollback?.Invoke();
        for (float left = overrunAngle; left > 0; left -= finalSpeed * finalAnimationCurve.Evaluate(left / overrunAngle) * Stage.Clock.FrameSeconds)
        {
            SetAngle(center + left);
            yield return Wait.Frame;
        }
        SetAngle(center);
        onStop?.Invoke();
    }

    static float Around(float angle) => (angle % 360 + 360) % 360;
}
