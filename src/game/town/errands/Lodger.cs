namespace Kestrum;

/// <summary>Somebody has slept in it. Whoever takes it up wakes him, and he leaves, not without a word.</summary>
public sealed class Lodger : Component, IEveryFrame
{
    const float HeadHigh = 0.5f, InSight = 14, Speed = 3.4f, Climbs = 0.22f, Turns = 0.3f;

    [Handed] readonly IWithPlayer world = null!;

    public Template who = null!;
    public SoundID says = null!;

    bool hasLeft;

    public void EveryFrame(float seconds)
    {
        if (hasLeft) return;
        // What comes out of a trunk has been aired already.
        hasLeft = Object.Get<TrunkItem>() is { isInTrunk: true };
        if (hasLeft || Object.Get<PlaceableProp>() is not { isHeld: true }) return;
        hasLeft = true;
        if (world.player is not { } player || who.Spawn<Wings>() is not { } wings) return;
        SoundManager.Inst?.PlayAt(says, Transform.Position);
        wings.StartRoutine(FlyOff(wings.Object, Transform.Position + HeadHigh * Vector3.UnitY, player.Transform.Forward));
    }

    /// <summary>Past his nose, up and in a wide bend.</summary>
    static IEnumerator<Wait> FlyOff(SceneObject bird, Vector3 from, Vector3 ahead)
    {
        for (float time = 0; time < InSight; time += Stage.Current.Clock.FrameSeconds)
        {
            Vector3 way = Vector3.Transform(ahead with { Y = Climbs }, Quaternion.CreateFromAxisAngle(Vector3.UnitY, Turns * time));
            from += Speed * Stage.Current.Clock.FrameSeconds * way;
            bird.Transform.SetPose(from, Angles.LookAlong(way));
            yield return Wait.Frame;
        }
        bird.Destroy();
    }
}
