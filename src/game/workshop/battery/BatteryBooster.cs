/*
 * Charges a car's battery frame by frame once its two clamps are on. Do with BeginCharging goes
 * through ConnectToBatteryOf to ConnectToCar, which sets isConnected, car and isCharging and
 * starts the Working routine. TakeUp goes through Pickup to Disconnect, which ends both the
 * charging and the connection. A full battery ends only the charging: the car keeps
 * boosterConnected until the charger is picked up again.
 */
namespace Kestrum;

/// <summary>The charger: carried to the car, clamped to its battery, and then it takes a while.</summary>
[Needs<PlaceableProp>]
public sealed class BatteryBooster : Entity, ICarried, ICommanded
{
    const string Faster = "speed_up_charging";
    /// <summary>
    /// Full decides only whether charging starts; once started it runs on to 1. The last two are
    /// delays, so the minus clamp sets off 0.12 s after the plus clamp.
    /// </summary>
    const float BesideHisFeet = 0.45f, Full = 0.99f, NearlyFull = 0.98f, PlusFirst = 0.1f, MinusSecond = 0.22f;

    /// <summary>In meters: where the fender beside the battery is looked for, and half of a cable.</summary>
    const float EdgeStep = 0.04f, FarthestEdge = 0.9f, AboveBattery = 0.5f, Thick = 0.015f;

    static readonly LayerMask carSkin = LayerMask.Of(Layer.CarBody, Layer.CarPart);

    [Handed] readonly GameWorld world = null!;

    public BoosterClamp clampPlus = null!, clampMinus = null!;

    /// <summary>Shows the charge over the battery.</summary>
    public ChargeGauge? gauge;
    public Particles? crocodilePlusParticle, crocodileMinusParticle;

    [NotAuthored] public bool isConnected { get; private set; }
    [NotAuthored] public bool isCharging { get; private set; }
    /// <summary>
    /// Stays set after Disconnect, so ask isConnected, not this, whether the charger is on a car.
    /// </summary>
    [NotAuthored] public CarView? car { get; private set; }

    Routine? routine;

    public PlaceableProp prop => Object.Get<PlaceableProp>()!;

    public override void OnLookedAt() => prop.SetOutline(true);
    public override void OnLookedAway() => prop.SetOutline(false);

    /// <summary>And somebody may help it along.</summary>
    public bool IsAtWork => isCharging && (Sponsors.OfferThemselves || Sponsors.HavePromised(Faster));

    public void TakeUp(PlayerController player)
    {
        Pickup(player.holdingPoint);
        player.car?.Engine.battery?.SwitchOutline(true);
        player.Hands.Hold(this, prop);
    }

    public bool PutDown(PlayerController player)
    {
        Drop();
        player.car?.Engine.battery?.SwitchOutline(false);
        return true;
    }

    public void Do(ECommand command, PlayerController player)
    {
        if (command == ECommand.SpeedUpProcess) SpeedUp();
        else if (command == ECommand.BeginCharging) ConnectToBatteryOf(player);
    }

    /// <summary>
    /// Null means that nothing is in the way, and a player without a car or battery gets it too;
    /// ConnectToBatteryOf tests for those again. A running engine is named before a shut lid.
    /// </summary>
    public Need? NeededFor(ECommand command, PlayerController player) =>
        command != ECommand.BeginCharging || player.car is not { Engine.battery: { } battery } car ? null
        : car.State.engineRunning ? new Need("msg_cant_connect_booster")
        // One may see it past a lamp.
        : car.Doors.ShutLidOver(battery.carPart.PlaceID) != null ? new Need("promt_remove_hood")
        : null;

    void ConnectToBatteryOf(PlayerController player)
    {
        // He must look at the battery itself; otherwise nothing happens and the charger stays in
        // his hands.
        if (player.car is not { Engine.battery: { } battery } itsCar || player.state.entLookAt != battery.carPart) return;
        battery.SwitchOutline(false);
        ConnectToCar(itsCar, player.Transform);
        player.Hands.SetHoldNothing();
    }

    public void Pickup(Transform holdPoint)
    {
        // Comes first, so that a charger taken off a car stops charging it before it moves. With
        // nothing connected it does no harm.
        Disconnect();
        prop.PickUpAnimated(holdPoint);
        clampPlus.PickupToPlayer(holdPoint);
        clampMinus.PickupToPlayer(holdPoint);
    }

    public void Drop()
    {
        prop.PutDown();
        clampPlus.Drop();
        clampMinus.Drop();
    }

    /// <summary>Stands beside the car from now on, at the feet of who connected it.</summary>
    public void ConnectToCar(CarView newCar, Transform srcPoint)
    {
        (isConnected, car) = (true, newCar);
        prop.PlaceNow(srcPoint, parent: false);
        Object.SetParent(null);
        Transform.Position += srcPoint.Right * BesideHisFeet;
        prop.SetKinematicTrigger();
        clampPlus.ConnectTo(newCar.Engine.battery!.clampPlus, PlusFirst);
        clampMinus.ConnectTo(newCar.Engine.battery.clampMinus, MinusSecond);
        // Only now, since FindEdge measures from where the charger finally stands.
        foreach (SceneObject wire in Object.Children) wire.Get<ClampWireRenderer>()?.Edge = FindEdge(newCar.Engine.battery.carPart.GetLookAtTransform().Position);
        newCar.State.boosterConnected = true;
        // At 0.99 it charges; at 0.995 the clamps go on, but no routine starts.
        isCharging = newCar.carData!.batteryCharge <= Full;
        world.asmSounds?.PlayWireConnect();
        if (isCharging) routine = StartRoutine(Working(newCar.carData));
    }

    /// <summary>The highest of what is between the battery and the charger: cables lie on the fender, and do not go through it.</summary>
    Vector3? FindEdge(Vector3 battery)
    {
        (Vector3? edge, Vector3 way) = (null, (Transform.Position - battery) with { Y = 0 });
        // A charger 0.3 m away gets seven rays, from 0.04 to 0.28 m, each falling from half a
        // meter above the battery down to its height. The first hit counts because a comparison
        // with null is false; a later one must lie at least 1.5 cm higher than the hit before it,
        // as the edge is already raised by Thick. At zero distance the loop never runs, so nothing
        // of no length is normalized.
        for (float far = EdgeStep; far < MathF.Min(FarthestEdge, way.Length()); far += EdgeStep)
            if (Stage.Physics.Ray(battery + Vector3.Normalize(way) * far + AboveBattery * Vector3.UnitY, -Vector3.UnitY, AboveBattery, new HitFilter(carSkin, WithTriggers: false), out Hit hit) && !(hit.Point.Y < edge?.Y))
                edge = hit.Point + Thick * Vector3.UnitY;
        return edge;
    }

    /// <summary>A sponsor helps.</summary>
    public void SpeedUp()
    {
        // Max keeps a late answer from lowering a charge that has passed 0.98 meanwhile. Working
        // reads the charge anew each frame and goes on from the new value.
        if (isCharging && car?.carData is { } data) Sponsors.Ask(Faster, world.gameInit, () => data.batteryCharge = Math.Max(data.batteryCharge, NearlyFull));
    }

    IEnumerator<Wait> Working(CarData data)
    {
        float time = world.upkeep.batteryChargeTime;
        gauge?.Show(car!.Engine.battery!.clampPlus);
        Spark(true);
        float untilSpark = 0;
        while (data.batteryCharge < 1)
        {
            // Starts at 0, so the first spark sounds at once, and the next ones follow after 0.5
            // to 1.5 s.
            if ((untilSpark -= Stage.Clock.FrameSeconds) <= 0)
            {
                world.asmSounds?.PlayElectricSpark();
                untilSpark = 0.5f + Random.Shared.NextSingle();
            }
            // time is what an empty battery needs: with 120 s, a charge of 0.75 leaves 30 s on the
            // gauge. Min lands on exactly 1, which ends the loop.
            data.batteryCharge = Math.Min(data.batteryCharge + Stage.Clock.FrameSeconds / time, 1);
            gauge?.SetTime((1 - data.batteryCharge) * time, time);
            yield return Wait.Frame;
        }
        // Reached only with a full battery. A routine stopped halfway never gets here, which is
        // why Disconnect puts out the sparks and the gauge itself.
        isCharging = false;
        Spark(false);
        gauge?.Hide();
    }

    void Spark(bool on)
    {
        foreach (Particles? sparks in (ReadOnlySpan<Particles?>)[crocodilePlusParticle, crocodileMinusParticle])
            if (on) sparks?.Play();
            else sparks?.Stop();
    }

    void Disconnect()
    {
        if (isConnected) car?.State.boosterConnected = false;
        (isConnected, isCharging) = (false, false);
        foreach (SceneObject wire in Object.Children) wire.Get<ClampWireRenderer>()?.Edge = null;
        routine?.Stop();
        Spark(false);
        gauge?.Hide();
    }
}
