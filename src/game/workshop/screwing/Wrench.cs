namespace Kestrum;

/// <summary>Turns bolts. While it does, it sits on the one it turns.</summary>
public sealed class Wrench : GenericHeldProp
{
    const float ToBoltSeconds = 0.15f, RotateDuration = 0.25f, RotateAngle = 20;

    Sequence? _wrenchTween;

    /// <summary>What turns, and how it lies in the picture and on a bolt.</summary>
    public Transform wrenchRotationObject = null!;
    public Vector3 wrenchVirtualCamPos = new(0.12f, -0.1f, 0.35f), wrenchVirtualCamRot, wrenchBoltPos, wrenchBoltRot;

    public override void Throw()
    {
        isTurning = false;
        _wrenchTween?.Kill();
        Stage.Tweens.Kill(wrenchRotationObject.Object);
        base.Throw();
    }

    public bool isTurning { get; private set; }

    /// <summary>Until it has turned, no other bolt can be taken.</summary>
    public void Turn(ScrewView screw, CarPartWithScrews part)
    {
        prop.PlaceAnimated(screw.Transform, wrenchBoltPos, wrenchBoltRot, ToBoltSeconds);
        part.SetScrewColliders(false);
        isTurning = true;
        AnimateRotation(null, () =>
        {
            isTurning = false;
            part.SetScrewColliders(true);
        });
    }

    public void AnimateRotation(Action? onStart, Action? onComplete)
    {
        _wrenchTween?.Kill();
        onStart?.Invoke();
        Vector3 rest = Vector3.Zero;
        _wrenchTween = Stage.Tweens.Sequence(wrenchRotationObject.Object)
            .Append(wrenchRotationObject.TurnLocallyTo(rest with { Y = RotateAngle }, RotateDuration))
            .Append(wrenchRotationObject.TurnLocallyTo(rest with { Y = -RotateAngle }, RotateDuration))
            .Append(wrenchRotationObject.TurnLocallyTo(rest, RotateDuration / 10));
        _wrenchTween.With(Ease.InOutSine).OnEnd(() => onComplete?.Invoke());
    }
}
