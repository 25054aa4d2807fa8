/*
 * Screws a drain plug out, hides it and then tells the caller. AnimateOpen starts from the locked
 * pose that RememberPlace stored, runs the turn and the move side by side, and finishes when the
 * move ends. ShowResetState brings the plug back, also from halfway.
 */
namespace Kestrum;

/// <summary>The plug below the engine, through which old oil leaves.</summary>
public sealed class DrainageCap : Entity
{
    const float TurnsOut = 1080, Seconds = 0.35f;

    [Handed] readonly IWithMarks world = null!;
    Vector3 locked;
    Quaternion lockedRotation;
    bool knowsItsPlace;

    public ECarLiquidType liquidType = ECarLiquidType.Oil;
    public HighlightEffect? outline;

    /// <summary>Down and out, in meters.</summary>
    public float travel = 0.12f;

    public override void OnLookedAt() => SetOutline(true);
    public override void OnLookedAway() => SetOutline(false);

    public void SetOutline(bool on)
    {
        if (outline == null) return;
        if (on) outline.ProfileLoad(world.highlightConfig.Alarm);
        outline.highlighted = on;
    }

    public void Hide() => Object.Active = false;

    public void ShowResetState()
    {
        RememberPlace();
        // Comes before the pose is set, since a tween still running would pull the plug away from
        // it again.
        Stage.Tweens.Kill(Object);
        Object.Active = true;
        Transform.SetLocalPose(locked, lockedRotation);
    }

    /// <summary>Screws it out; then it is gone until the engine has new oil.</summary>
    public void AnimateOpen(Action<DrainageCap> callback)
    {
        ShowResetState();
        // 1080 degrees are three full turns, in the same time as the move.
        Transform.TurnBy(new Vector3(0, TurnsOut, 0), Seconds);
        Transform.MoveLocallyTo(locked - Vector3.UnitY * travel, Seconds).OnEnd(() =>
        {
            // Hidden first, so that a callback which shows the plug again has the last word.
            Hide();
            callback(this);
        });
    }

    protected override void OnCreated()
    {
        RememberPlace();
        Object.Layer = Layer.CarBody;
    }

    void RememberPlace()
    {
        if (knowsItsPlace) return;
        (locked, lockedRotation, knowsItsPlace) = (Transform.LocalPosition, Transform.LocalRotation, true);
    }
}
