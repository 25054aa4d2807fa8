namespace Kestrum;

public sealed partial class AssemblingScene
{
    public CarLiftView? liftView;
    public CarLiftUI? liftUI;
    public WheelBalancerControls? wheelBalancerControls;
    public EngineStandSystem? standSystem;
    public LiquidPouringUI? liquidPouringUI;

    [NotAuthored] public CarLiftController? liftController;
}
