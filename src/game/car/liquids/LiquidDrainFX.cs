/*
 * Runs a stream of old oil for ten seconds where the drain plug sits, then destroys itself.
 */
namespace Kestrum;

/// <summary>Old oil on its way into the pan.</summary>
public sealed class LiquidDrainFX : Component, IEveryFrame
{
    const float Seconds = 10, FadesIn = 1.5f;

    PourStream stream = null!;
    float left;

    public static void Play(CarLiquidTank tank)
    {
        if (tank.drainCap is not { } plug) return;
        // Placed beside the plug and not under it, so that hiding the plug doesn't hide the
        // stream.
        SceneObject parent = plug.Object.Parent!;
        SceneObject place = parent.AddChild("draining");
        place.Transform.LocalPosition = plug.Transform.LocalPosition;
        place.Add<LiquidDrainFX>();
    }

    protected override void OnCreated()
    {
        stream = Stage.Content.Template("workshop/props/stream_old_oil").Spawn<PourStream>(Object)!;
        left = Seconds;
    }

    public void EveryFrame(float seconds)
    {
        left -= seconds;
        // Full strength until 1.5 seconds are left, then it thins out: 0.75 seconds left give 0.5.
        stream.Show(Math.Min(left / FadesIn, 1));
        if (left <= 0) Object.Destroy();
    }
}
