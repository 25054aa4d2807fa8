namespace Kestrum;

/// <summary>Gives whoever drinks it a bit of energy.</summary>
public sealed class SodaCan : Tool
{
    // From where it is held, and in degrees.
    static readonly Vector3 atMouth = new(0.05f, 0.19f, -0.5f), tilted = new(-70, 0, 0);

    [Handed] readonly IWithPlayer world = null!;

    public SoundID? drinkSound;

    [NotAuthored] public bool isDrunk { get; private set; }

    public override bool IsForFun => true;

    /// <summary>It can travel, and nobody drinks instead of answering.</summary>
    public override bool CanUseOn(Entity? seen) =>
        seen is not (CarTrunk or HeroEntity) || seen is HeroEntity && world.player!.state.DistanceToCastedObject >= HeroEntity.MaxDistanceToNpc;

    /// <summary>Whoever lets go of it before the end has had nothing.</summary>
    public override void Use(PlayerController player)
    {
        if (isDrunk) return;
        isDrunk = true;
        player.animator?.HoldOnTo(Transform);
        SoundManager.Inst?.Play(drinkSound, loop: false);
        Stage.Tweens.Sequence(Object)
            .Append(Transform.MoveLocallyTo(atMouth, 0.5f))
            .Append(Transform.TurnLocallyTo(tilted, 0.6f))
            .Pause(0.5f)
            .Append(Transform.TurnLocallyTo(Vector3.Zero, 0.4f))
            .With(Ease.InOutSine).OnEnd(() =>
            {
                player.world.Data.gpd.AddEnergy(1);
                SmallPraise.Say("reward_energy", 1);
                player.world.happenings.Tell(What.SodaDrunk);
                player.Hands.SetHoldNothing();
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
