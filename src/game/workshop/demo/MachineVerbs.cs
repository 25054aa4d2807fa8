namespace Kestrum;

/// <summary>What demos can do and expect at the workshop's machines, beyond keys and looks.</summary>
[DemoVerbs]
static class MachineVerbs
{
    const float Patience = 20, UntilPressedAgain = 1;

    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Do("given a car in need of service", _ => NeedsService()),
        new("raise the lift", _ => MoveLift(Key.PageUp)),
        new("lower the lift", _ => MoveLift(Key.PageDown)),
        new("push the hoist to the car", _ => PushHoist(() => Car.Engine.engineHoistPoint!)),
        new("push the hoist to the stand", _ => PushHoist(() => Scene.standSystem!.stand.engineHoistPoint)),
        new("stop the weight in the middle", _ => StopTheWeight()),
        new("twist off the caps", _ => TwistOffTheCaps()),
        DemoVerb.Do("start pouring", _ => Stage.Current.Input.Hold(Main, true)),
        new("pour to the end", _ => PourToTheEnd()),

        DemoVerb.Expect("WORD over NUMBER", step => LevelOf(step.Text) > step.Number),
        DemoVerb.Expect("WORD under NUMBER", step => LevelOf(step.Text) < step.Number),
        DemoVerb.Expect("lift up", _ => Scene.liftView!.IsAtHighPos()),
        DemoVerb.Expect("lift down", _ => Scene.liftView!.isLoweredAllTheWay),
        DemoVerb.Expect("engine on its stand", _ => Scene.standSystem!.engineAtStand),
        DemoVerb.Expect("engine on the hook", _ => Scene.standSystem!.engineAtHoist),
        DemoVerb.Expect("engine in the car", _ => Car.carData!.isEngineInstalled),
    ];

    static AssemblingScene Scene => GameWorld.Self.assemblingScene ?? throw new DemoFailure("there is no workshop here");
    static Key Main => DemoHands.HasPad ? Key.South : Key.E;
    static CarView Car => GameWorld.Self.mainCarView ?? throw new DemoFailure("there is no car in the workshop");

    /// <summary>Whole, but nearly dry, with old oil and a tired battery.</summary>
    static void NeedsService()
    {
        Car.Assembler!.WholeCar.MakeReady();
        foreach (CarLiquidTank? tank in (ReadOnlySpan<CarLiquidTank?>)[Car.Tanks.tankFuel, Car.Tanks.tankAntiFreeze, Car.Tanks.tankWashing]) tank?.SetAmount01(0.2f);
        Car.Tanks.tankOil?.SetAmount01(0.4f);
        Car.Tanks.tankOil?.data?.isOld = true;
        Car.carData!.batteryCharge = 0.88f;
    }

    /// <summary>In percent, of a liquid in its tank or of the battery.</summary>
    static float LevelOf(string what) => (what == "charge" ? Car.carData!.batteryCharge : TankOf(what).amount01) * 100;

    static CarLiquidTank TankOf(string what) =>
        Enum.TryParse(what, ignoreCase: true, out ECarLiquidType liquid) && Car.Tanks.GetTank(liquid) is { } tank ? tank : throw new DemoFailure($"a car holds no '{what}'");

    /// <summary>To its other end.</summary>
    internal static IEnumerator<Wait> MoveLift() => MoveLift(Scene.liftView!.IsAtHighPos() ? Key.PageDown : Key.PageUp);

    /// <summary>All the way, from where its buttons are; whoever needs it for his work only has to stand clear of the car, and stops where he can go on.</summary>
    static IEnumerator<Wait> MoveLift(Key key)
    {
        CarLiftView lift = Scene.liftView!;
        bool isAsked = CarLiftUI.IsAskedFor(PlayerVerbs.Player);
        if (!isAsked) yield return Wait.For(new DemoPerson().StandAt(lift.approachPoint.Position));
        double movedAt = Stage.Current.Clock.Seconds, latest = movedAt + Patience;
        float height = lift.CurrentHeight;
        while (key == Key.PageUp ? lift.CanMoveUp() : lift.CanMoveDown())
        {
            double now = Stage.Current.Clock.Seconds;
            if (lift.CurrentHeight != height) (height, movedAt) = (lift.CurrentHeight, now);
            else if (isAsked && now > movedAt + UntilPressedAgain) break; // its buttons are gone, since he reaches what he wants
            if (now > latest) throw new DemoFailure($"the lift stopped at {height:0.00} m");
            bool isBelow = Scene.liftController!.CheckOverlap();
            Stage.Current.Input.Hold(key, !isBelow);
            yield return isBelow ? Wait.For(new DemoPerson().StandAt(lift.approachPoint.Position)) : Wait.Frame;
        }
        Stage.Current.Input.Hold(key, false);
        yield return Wait.Frame;
    }

    /// <summary>Behind it, in the direction it shall stand in; the last bit it finds by itself.</summary>
    static IEnumerator<Wait> PushHoist(Func<Transform> target)
    {
        const float ArmsLength = 1;
        var person = new DemoPerson();
        Transform place = target();
        yield return Wait.For(person.StandAt(place.Position - place.Forward * (ArmsLength + 0.4f)));
        yield return Wait.For(person.Face(place.Position + place.Forward * 2 + Vector3.UnitY));
        double latest = Stage.Current.Clock.Seconds + Patience;
        while (PlayerVerbs.Player.state.HoldsSomething())
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure("the hoist does not find its place");
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(0.5f);
    }

    /// <summary>By the key, with an eye on the bar; a miss is tried again.</summary>
    internal static IEnumerator<Wait> StopTheWeight()
    {
        BalancingUIComponents screen = Scene.wheelBalancerControls!.balancingUI;
        WeightMinigame game = screen.minigame;
        double latest = Stage.Current.Clock.Seconds + Patience;
        while (!screen.container.Active && Stage.Current.Clock.Seconds < latest) yield return Wait.Frame;
        while (screen.container.Active)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure("the weight never stopped in the middle");
            if (game.IsMoving && game.IsInZone()) yield return Wait.For(Press(Key.Space, 0.02f));
            yield return Wait.Frame;
        }
        // He has it in his hands as soon as he sees them.
        while (Scene.wheelBalancerControls.wheelBalancerSlot.isWheelAttached && Stage.Current.Clock.Seconds < latest) yield return Wait.Frame;
    }

    /// <summary>To the right, until there is nothing left to twist.</summary>
    internal static IEnumerator<Wait> TwistOffTheCaps()
    {
        LiquidPouringUI screen = Scene.liquidPouringUI!;
        double latest = Stage.Current.Clock.Seconds + Patience;
        while (!screen.pourButton.Object.ActiveInTree)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure("the caps do not come off");
            yield return Wait.For(Press(Key.D, 0.3f));
        }
    }

    internal static IEnumerator<Wait> PourToTheEnd()
    {
        double latest = Stage.Current.Clock.Seconds + Patience;
        Stage.Current.Input.Hold(Main, true);
        while (GameWorld.Self.pouring.pouringContext.isInPouringMode)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure("neither the tank gets full nor the canister empty");
            yield return Wait.Frame;
        }
        Stage.Current.Input.Hold(Main, false);
        yield return Wait.Seconds(0.3f);
    }

    static IEnumerator<Wait> Press(Key key, float seconds)
    {
        Stage.Current.Input.Hold(key, true);
        yield return Wait.Seconds(seconds);
        Stage.Current.Input.Hold(key, false);
        yield return Wait.Frame;
    }
}
