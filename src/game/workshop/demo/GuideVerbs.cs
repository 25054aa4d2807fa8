/*
 * Plays the workshop by its help markers: it reads the current marker, acts on its hint and looks
 * again. Follow is the loop, Obey picks the action for a hint, and the small routines below it
 * lean on PlayerVerbs and MachineVerbs. Player, Workshop and Marker are looked up anew at each
 * use, because the marker changes while a routine waits.
 */
namespace Kestrum;

/// <summary>A stranger in the workshop: he knows nothing about cars and does what the markers say, one after the other.</summary>
[DemoVerbs]
static class GuideVerbs
{
    const int TriesForEach = 4;
    /// <summary>
    /// Refilled and UpAndDown are fixed waits in seconds, not tests of whether the work is done.
    /// </summary>
    const float UntilNext = 1.5f, LongPress = 1, Refilled = 10, UpAndDown = 6, WholeCar = 1200;

    /// <summary>
    /// The NUMBER to follow up to is in percent: 60 becomes 0.6, and 100 becomes 1, the same as
    /// following to the end.
    /// </summary>
    public static IEnumerable<DemoVerb> All =>
    [
        new("follow the guide", _ => Follow(1)) { Patience = WholeCar },
        new("follow the guide up to NUMBER", step => Follow(step.Number / 100)) { Patience = WholeCar },
        new("ask for a hint", _ => Hold(Key.H)),
        new("ask for auto-assemble", _ => Hold(Key.G)),
        DemoVerb.Do("given NUMBER parts on the car", step => Player.assembler!.WholeCar.AssembleNextNParts((int)step.Number)),

        DemoVerb.Expect("hint", _ => Workshop!.hints!.IsHintActive),
        DemoVerb.Expect("marker TEXT", step => Marker.active && Marker.message == step.Text),
        DemoVerb.Expect("no marker", _ => !Marker.active),
    ];

    static PlayerController Player => PlayerVerbs.Player;
    static AssemblingScene? Workshop => GameWorld.Self.assemblingScene;
    static AssemblingHelpMarker Marker => Workshop?.nextMarker ?? throw new DemoFailure("nobody guides him here");

    /// <summary>Until so much of the car is done; a whole car also wants its liquids.</summary>
    internal static IEnumerator<Wait> Follow(float progress)
    {
        int tries = 0, version = -1;
        // From 1 on, progress is not asked; he goes on until no marker comes up or one calls for
        // surface work.
        while (progress >= 1 || Player.assembler!.Container.progress.Value < progress)
        {
            // The marker is off but names something hidden. He empties his hands first, then opens
            // it if it belongs to a door, or else checks it.
            if (Marker is { active: false, Hidden: { } hidden } && hidden.IsAlive())
            {
                if (Player.state.HoldsSomething()) yield return Wait.For(PlayerVerbs.DropIt());
                yield return Wait.For(Do(hidden.Object, hidden.Object.GetUpwards<MainCarPart>() is DoorCarPart ? ECommand.OpenClose : ECommand.Check));
            }
            // A new marker gets 1.5 s to appear. While the charger is on the car there is no such
            // limit, since charging can take far longer.
            for (double latest = Stage.Current.Clock.Seconds + UntilNext; !Marker.active && (Stage.Current.Clock.Seconds < latest || Player.car is { State.boosterConnected: true });) yield return Wait.Frame;
            // Surfaces are worked on with verbs of their own.
            if (!Marker.active || Marker.hint is EStepHint.Work or EStepHint.Color) yield break;
            // Starting over from here skips the count below, so a popup does not pass for a failed
            // try.
            if (Stage.Current.Scenes.FindFirst<PopupWidget>() != null)
            {
                yield return Wait.For(Hold(Key.Enter)); // a finished car is celebrated before its tank is full
                yield return Wait.Seconds(1);
                continue;
            }
            // The same version seen again counts up from 0, so a marker is obeyed four times, and
            // the fifth sight of it throws.
            tries = Marker.Version == version ? tries + 1 : 0;
            version = Marker.Version;
            if (tries == TriesForEach) throw new DemoFailure($"'{Marker.message}' leads nowhere: {PlayerVerbs.Describe(Player.state)}");
            Clog.Log($"[Guide] {Stage.Current.Clock.Seconds:0}, after {DemoPerson.Walked:0} m: {Marker.message}");
            // Whoever may already drive, or build on, builds on.
            AssemblingHelpMarker meant = Marker.hint == EStepHint.GetIn && Workshop!.help is { otherwiseMarker: { active: true } otherwise } ? otherwise : Marker;
            yield return Wait.For(Obey(meant.hint, meant.worldTransform!.Object));
            yield return Wait.Frame;
        }
    }

    /// <summary>
    /// Not an iterator itself: the hands are judged at the moment of the call, and an unknown hint
    /// throws at once. Order matters, as Install with a part in hand fits it, and only empty hands
    /// reach for the fuel gun. A Grab without an entity, or a ScrewDown on something that is no car
    /// part, falls through to the failure.
    /// </summary>
    static IEnumerator<Wait> Obey(EStepHint hint, SceneObject target)
    {
        Entity? thing = target.GetUpwards<Entity>();
        return hint switch
        {
            EStepHint.Grab when thing != null => PlayerVerbs.Take(thing),
            EStepHint.Drop => PlayerVerbs.DropIt(),
            EStepHint.Install when Player.state.HeldPart != null => PlayerVerbs.Fit(),
            EStepHint.Install => Do(target, ECommand.InstallFuelGun),
            EStepHint.ScrewDown when thing is MainCarPart part => PlayerVerbs.Tighten(part),
            EStepHint.Balance => Balance(target, Player.state.HoldsSomething() ? ECommand.AttachWheelToBalancer : ECommand.Use),
            EStepHint.Open => Do(target, ECommand.OpenClose),
            EStepHint.PourLiquid => Pour(target),
            EStepHint.EngineHoist when Player.state.HoldsSomething() => PushTo(target),
            EStepHint.EngineHoist => UseHook(target),
            EStepHint.Refill => Refill(target),
            EStepHint.MoveLift => MachineVerbs.MoveLift(),
            EStepHint.GetIn => Do(target, ECommand.SitIntoCar),
            EStepHint.ChargeBattery => Do(target, ECommand.BeginCharging),
            _ => throw new DemoFailure($"he does not know how to '{Marker.message}'"),
        };
    }

    /// <summary>
    /// Counted in real time, so the speed of the game clock does not change how long the press
    /// lasts.
    /// </summary>
    static IEnumerator<Wait> Hold(Key key)
    {
        Stage.Current.Input.Hold(key, true);
        yield return Wait.RealSeconds(LongPress);
        Stage.Current.Input.Hold(key, false);
    }

    /// <summary>
    /// He looks first, because commands can depend on what he looks at, as connecting the charger
    /// does. The second afterwards lets the command take effect.
    /// </summary>
    static IEnumerator<Wait> Do(SceneObject target, ECommand command)
    {
        yield return Wait.For(new DemoPerson().LookAt(target));
        yield return Wait.For(PlayerVerbs.Command(command));
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// The order is fixed: the command begins the pouring, the pour button shows only once the caps
    /// are off, and then the key is held until pouring mode ends.
    /// </summary>
    static IEnumerator<Wait> Pour(SceneObject tank)
    {
        yield return Wait.For(Do(tank, ECommand.PourLiquidToTank));
        yield return Wait.For(MachineVerbs.TwistOffTheCaps());
        yield return Wait.For(MachineVerbs.PourToTheEnd());
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// Should the refill outlast the wait, Follow meets the same marker again and counts another
    /// try.
    /// </summary>
    static IEnumerator<Wait> Refill(SceneObject slot)
    {
        yield return Wait.For(Do(slot, ECommand.PutItemToSlot));
        yield return Wait.Seconds(Refilled);
    }

    static IEnumerator<Wait> PushTo(SceneObject place)
    {
        yield return Wait.For(new DemoPerson().WalkTo(place));
        // The hoist may have found its place during the walk and left his hands empty; then there
        // is nothing to drop.
        if (Player.state.HoldsSomething()) yield return Wait.For(PlayerVerbs.Command(ECommand.Drop));
        yield return Wait.Seconds(1);
    }

    static IEnumerator<Wait> UseHook(SceneObject hook)
    {
        yield return Wait.For(Do(hook, ECommand.Use));
        yield return Wait.Seconds(UpAndDown);
    }

    /// <summary>
    /// Attaching a wheel also starts the machine, so both commands lead to the same minigame.
    /// </summary>
    static IEnumerator<Wait> Balance(SceneObject machine, ECommand command)
    {
        yield return Wait.For(Do(machine, command));
        yield return Wait.For(MachineVerbs.StopTheWeight());
        yield return Wait.Seconds(1);
    }
}
