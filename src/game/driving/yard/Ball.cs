namespace Kestrum;

/// <summary>Whoever holds it sees where it would go.</summary>
public sealed class Ball : GenericHeldProp, ILateFrame
{
    public TrajectoryPredictor? trajectoryPredictor;

    public override void TakenBy(PlayerController player) => trajectoryPredictor?.SetVisible(true);

    public override void Throw()
    {
        prop.Fling();
        trajectoryPredictor?.SetVisible(false);
    }

    public void LateFrame(float seconds)
    {
        if (trajectoryPredictor is not { IsVisible: true } arc) return;
        if (prop.isHeld && GameWorld.Self.player is { } player) arc.UpdateTrajectory(Transform.Position, player.rotatable, prop.throwForce / prop.rb!.Mass, prop.throwAngle);
        else arc.SetVisible(false);
    }
}
