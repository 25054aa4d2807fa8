namespace Kestrum;

/// <summary>Gives whoever drinks it a bit of energy.</summary>
public sealed class SodaCan : GenericHeldProp
{
    // From where it is held, and in degrees.
    static readonly Vector3 atMouth = new(0.05f, 0.19f, -0.5f), tilted = new(-70, 0, 0);

    public SoundID? drinkSound;

    [NotAuthored] public bool isDrunk { get; private set; }

    /// <summary>Whoever lets go of it before the end has had nothing.</summary>
    public void DrinkSoda(Action finished)
    {
        isDrunk = true;
        SoundManager.Inst?.Play(drinkSound, loop: false);
        Stage.Tweens.Sequence(Object)
            .Append(Transform.MoveLocallyTo(atMouth, 0.5f))
            .Append(Transform.TurnLocallyTo(tilted, 0.6f))
            .Pause(0.5f)
            .Append(Transform.TurnLocallyTo(Vector3.Zero, 0.4f))
            .With(Ease.InOutSine).OnEnd(() =>
            {
                GameWorld.Self.Data.gpd.AddEnergy(1);
                finished();
                Object.Destroy();
            });
    }

    public override void Throw()
    {
        Stage.Tweens.Kill(Object);
        isDrunk = false;
        base.Throw();
    }
}
