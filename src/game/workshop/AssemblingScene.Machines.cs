/*
 * Keeps the workshop's machines for the rest of the scene; any may be null.
 */
namespace Kestrum;

public sealed partial class AssemblingScene
{
    public CarLiftView? liftView;
    public WheelBalancerControls? wheelBalancerControls;
    public EngineStandSystem? standSystem;
    public LiquidPouringUI? liquidPouringUI;

    [NotAuthored] public CarLiftController? liftController;
}
