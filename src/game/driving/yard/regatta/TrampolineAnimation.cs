/*
 * Tips a mat about its local X axis and back in one routine; without a rotation point nothing
 * moves.
 */
namespace Kestrum;

/// <summary>Its mat gives way and comes back.</summary>
public sealed class TrampolineAnimation : Component
{
    public float downRotationX = 5, upRotationX, duration = 0.3f, pressedDuration = 0.1f;
    public Transform? rotationPoint;

    public void AnimateTrampoline()
    {
        if (rotationPoint == null) return;
        Stage.Tweens.Kill(rotationPoint.Object);
        StartRoutine(Press(rotationPoint));
    }

    IEnumerator<Wait> Press(Transform mat)
    {
        mat.TurnLocallyTo(new Vector3(downRotationX, 0, 0), duration / 2);
        // Outlasts the first turn by the hold: 0.15 + 0.1 = 0.25 s by default.
        yield return Wait.Seconds(duration / 2 + pressedDuration);
        mat.TurnLocallyTo(new Vector3(upRotationX, 0, 0), duration / 2);
    }
}
