/*
 * Lets a held decoration be hung up and taken off again, leaving the question of what fits to the
 * view in decorated, which enters itself there when it starts. Taking the part frees its place and
 * shows those that fit; using it on one installs it, empties the hands and may set it swinging;
 * throwing it hides the places.
 */
namespace Kestrum;

/// <summary>A decoration: whoever holds it sees where it can hang.</summary>
public sealed class SimpleAssemblePart : Tool
{
    const float SwingSeconds = 2.5f, SwingDegrees = 14, SwingsPerSecond = 1.1f;

    public ESimpleAssemblePartType partType;

    [NotAuthored] public SimpleAssembleView? decorated;

    public override bool IsForFun => true;

    public override bool CanUseOn(Entity? seen) => seen is SimpleInstallPlace place && decorated?.CanInstall(this, place) == true;

    public override void TakenBy(HeroEntity player) => decorated?.TakeOff(this);

    public override void Use(PlayerController player)
    {
        if (player.state.entLookAt is not SimpleInstallPlace place || decorated?.TryInstall(this, place) != true) return;
        player.Hands.SetHoldNothing();
        if (partType != ESimpleAssemblePartType.XTreeTop) StartRoutine(Swing());
    }

    public override void Throw()
    {
        decorated?.HidePlaces();
        base.Throw();
    }

    /// <summary>What hangs swings out.</summary>
    IEnumerator<Wait> Swing()
    {
        // Waits a little longer than placeSnapSpeed, so that the swing starts after the move to
        // the hook.
        yield return Wait.Seconds(prop.placeSnapSpeed + 0.05f);
        for (float time = 0; time < SwingSeconds && !prop.isHeld; time += Stage.Clock.FrameSeconds)
        {
            // The reach shrinks evenly to nothing: halfway, at 1.25 seconds, 7 of the 14 degrees
            // are left.
            float angle = SwingDegrees * MathF.PI / 180 * (1 - time / SwingSeconds) * MathF.Sin(time * SwingsPerSecond * MathF.Tau);
            Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, angle);
            yield return Wait.Frame;
        }
    }
}
