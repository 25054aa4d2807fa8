namespace Kestrum;

public enum Gear { P, R, N, D, M }

/// <summary>
/// The lever of a car whose driver does not want it to shift into reverse by itself. One step up or down moves it to the next
/// place; at M the steps go through the gears.
/// </summary>
public sealed class GearSelector
{
    const float RollsTooFast = 30; // km/h; until then the brake holds on before it goes into reverse

    readonly Quorv_CarController car;
    readonly Quorv_Gearbox gearbox;
    readonly Quorv_Input hands;

    GearSelector(Quorv_CarController car, Quorv_Gearbox gearbox, Quorv_Input hands) => (this.car, this.gearbox, this.hands) = (car, gearbox, hands);

    public Gear Position { get; private set; }

    /// <summary>The engine holds the wheels back when nobody gives gas.</summary>
    public bool HasGear => Position is Gear.R or Gear.D or Gear.M;

    public static void Give(Quorv_CarController car)
    {
        if (car is not { Gearbox: { } gearbox, Inputs: { } hands }) return;
        gearbox.Selector = new GearSelector(car, gearbox, hands);
        gearbox.Selector.SetGear(car.engineRunning ? Gear.N : Gear.P);
    }

    /// <summary>From now on the car does all by itself.</summary>
    public static void Take(Quorv_CarController car)
    {
        if (car is not { Gearbox: { Selector: not null } gearbox, Inputs: { } hands }) return;
        gearbox.Selector = null;
        hands.handBrakeForced = gearbox.overrideGear = false;
        gearbox.automaticTransmission = hands.autoReverse = hands.inverseThrottleBrakeOnReverse = true;
        gearbox.ShiftToGear(gearbox.FindGoodGear());
    }

    public void Up()
    {
        if (Position == Gear.M) gearbox.ShiftUp();
        else SetGear(Position + 1);
    }

    public void Down()
    {
        if (Position == Gear.M && gearbox.currentGear > 0) gearbox.ShiftDown();
        else if (Position > Gear.P) SetGear(Position - 1);
    }

    public void SetGear(Gear gear)
    {
        Position = gear;
        hands.autoReverse = hands.inverseThrottleBrakeOnReverse = hands.handBrakeForced = false;
        gearbox.overrideGear = gear != Gear.D;
        gearbox.automaticTransmission = gear == Gear.D;
        switch (gear)
        {
            case Gear.P:
                gearbox.ShiftToN();
                hands.handBrakeForced = true;
                break;
            case Gear.R:
                gearbox.ShiftReverse();
                break;
            case Gear.N:
                gearbox.ShiftToN();
                break;
            case Gear.D:
                gearbox.ShiftToGear(gearbox.FindGoodGear());
                break;
            case Gear.M:
                gearbox.ShiftToGear(gearbox.currentGear);
                break;
        }
    }

    internal void Step()
    {
        if (Position == Gear.R) hands.handBrakeForced = car.speed > RollsTooFast;
    }
}
