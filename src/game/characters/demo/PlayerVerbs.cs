/*
 * Turns the steps of a demo into key presses and into checks of the player's state. Actions are
 * coroutines that wait frame by frame, while expectations only read. The longer actions share one
 * path: find the entity by name, open the lid or door before it, let a DemoPerson look at it, wait
 * until a key offers the wanted command, press that key, then look at the outcome. Nothing is
 * remembered between steps, since everything is read from the live player, and what cannot be done
 * ends in a DemoFailure that describes what he holds and sees.
 */
namespace Kestrum;

/// <summary>
/// What demos can do on foot, through the keys and the mouse. They go about it like a patient person: they walk round what
/// lies in the way, bend down or step aside until they see a thing, and try again when it did not work.
/// </summary>
[DemoVerbs]
static class PlayerVerbs
{
    const int TriesToTighten = 4;
    /// <summary>
    /// Used by DoorTo: how far beside and above a place the point lies from which doors are tried,
    /// and how near the car's middle line a place belongs to neither side.
    /// </summary>
    const float BesideDoor = 1, AboveDoor = 0.7f, InMiddle = 0.15f;
    /// <summary>
    /// All in seconds. UntilFree runs on the game's clock, the others on the real one.
    /// </summary>
    const float ShortPress = 0.05f, UntilItComesOff = 0.6f, Patience = 3, UntilFree = 3;

    /// <summary>
    /// The "press" verbs wait until their key offers something, whereas the "hold" verbs and
    /// "crouch" press at once, whatever is offered.
    /// </summary>
    public static IEnumerable<DemoVerb> All =>
    [
        new("walk to THING", step => new DemoPerson().WalkTo(Find(step))),
        new("stand on THING", step => new DemoPerson().StandAt(Find(step).Transform.Position)),
        new("look at THING", step => new DemoPerson().LookAt(Find(step))),
        new("press main", _ => Press(Key.E, static state => state.mainCommand)),
        new("press alternative", _ => Press(Key.F, static state => state.otherCommand)),
        new("hold main NUMBER", step => Hold(Key.E, step.Number)),
        new("hold alternative NUMBER", step => Hold(Key.F, step.Number)),
        new("crouch", _ => Hold(Key.C, ShortPress)),
        new("take THING", step => Take(FindEntity(step.Text) ?? throw new DemoFailure($"there is no '{step.Text}' that can be handled"))),
        new("fit it", _ => Fit()),
        new("tighten THING", step => Tighten(PartOf(step))),
        new("swing the wrench at THING", step => Tighten(PartOf(step), isInTime: true)),
        new("drop it", _ => DropIt()),

        DemoVerb.Expect("installed THING", step => PartOf(step).Flags.IsInstalled),
        DemoVerb.Expect("loose THING", step => !PartOf(step).Flags.IsInstalled),
        DemoVerb.Expect("tight THING", step => Player.assembler!.IsFullInstalledPlaceID(PartOf(step).PlaceID)),
        DemoVerb.Expect("open THING", step => PartOf(step).Flags.isOpen),
        DemoVerb.Expect("closed THING", step => !PartOf(step).Flags.isOpen),
        DemoVerb.Expect("held THING", step => Player.state.entHeldMain is { } held && IsCalled(held, step.Text)),
        DemoVerb.Expect("seen THING", step => Player.state.entLookAt is { } seen && IsCalled(seen, step.Text)),
        DemoVerb.Expect("a voice", _ => AreVoicesOn && GameWorld.Self.npcs.Exists(static one => one.IsAlive() && one.Object.Get<SoundSource>() is { IsPlaying: true })),
        DemoVerb.Expect("no voices", _ => !AreVoicesOn),
        DemoVerb.Expect("empty hands", _ => !Player.state.HoldsSomething()),
        DemoVerb.Expect("command WORD", step => IsOffered(step.Text)),
    ];

    static bool AreVoicesOn => Stage.Current.Mixer[SoundGroup.Voices].Volume > MixerGroup.Silence;

    /// <summary>
    /// Read anew at each use, so a coroutine that spans many frames does not keep an old player.
    /// </summary>
    internal static PlayerController Player =>
        GameWorld.Self.player ?? throw new DemoFailure("nobody is on foot in this scene");

    /// <summary>Of several things with that name, the nearest one that can be handled.</summary>
    internal static SceneObject Find(DemoStep step) => FindEntity(step.Text)?.Object ?? step.Thing;

    /// <summary>
    /// Null when nothing matches. False sorts before true, so a match by scene name beats one by
    /// displayed name even when it is farther off: one named so at 9 m wins over one merely
    /// displayed so at 2 m. Distance decides only among equals, and the player himself never
    /// counts.
    /// </summary>
    static Entity? FindEntity(string name)
    {
        var entities = new List<Entity>();
        Stage.Current.Scenes.FindAll(entities);
        entities.RemoveAll(entity => entity == Player || !IsCalled(entity, name));
        return entities.OrderBy(entity => !IsNamed(entity, name)).ThenBy(entity => Vector3.DistanceSquared(entity.Transform.Position, Player.Transform.Position)).FirstOrDefault();
    }

    static MainCarPart PartOf(DemoStep step) => FindEntity(step.Text) as MainCarPart ?? throw new DemoFailure($"'{step.Text}' is no part of a car in sight");

    /// <summary>By the name in the scene, or by the one on the screen.</summary>
    static bool IsCalled(Entity entity, string name) => IsNamed(entity, name) || RLM.Translate(entity.nameId).Equals(name, StringComparison.OrdinalIgnoreCase);
    static bool IsNamed(Entity entity, string name) => entity.Object.Name.Equals(name, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Compares with the names of ECommand, for either key; "None" therefore holds as soon as one
    /// of the two keys has nothing to do.
    /// </summary>
    static bool IsOffered(string command) =>
        Player.state.mainCommand.ToString().Equals(command, StringComparison.OrdinalIgnoreCase) || Player.state.otherCommand.ToString().Equals(command, StringComparison.OrdinalIgnoreCase);

    static IEnumerator<Wait> Hold(Key key, float seconds)
    {
        DemoHands.Hold(key, true);
        yield return Wait.RealSeconds(seconds);
        DemoHands.Hold(key, false);
        // One frame with the key up keeps two presses in a row from running together.
        yield return Wait.Frame;
    }

    internal static IEnumerator<Wait> Press(Key key) => Hold(key, ShortPress);

    static IEnumerator<Wait> Press(Key key, Func<PlayerState, ECommand> command)
    {
        // What is offered follows from what he looks at and may come a few frames late, so an idle
        // key is given three seconds before the step fails.
        double latest = Stage.Current.Clock.RealSeconds + Patience;
        while (command(Player.state) == ECommand.None)
        {
            if (Stage.Current.Clock.RealSeconds > latest) throw new DemoFailure($"{key} does nothing here: {Describe(Player.state)}");
            yield return Wait.Frame;
        }
        yield return Wait.For(Hold(key, ShortPress));
    }

    /// <summary>Presses whichever of the two keys does it.</summary>
    internal static IEnumerator<Wait> Command(ECommand command)
    {
        double latest = Stage.Current.Clock.RealSeconds + Patience;
        while (Player.state.mainCommand != command && Player.state.otherCommand != command)
        {
            if (Stage.Current.Clock.RealSeconds > latest) throw new DemoFailure($"nothing offers to {command}: {Describe(Player.state)}");
            yield return Wait.Frame;
        }
        // When both keys offer it, the main one is pressed. An Uninstall that TakesOff wants for
        // the thing in view needs the key held for 0.6 s; a short press of 0.05 s does for the
        // rest.
        yield return Wait.For(Hold(Player.state.mainCommand == command ? Key.E : Key.F, command == ECommand.Uninstall && Player.TakesOff.IsWantedFor(Player.state.entLookAt) ? UntilItComesOff : ShortPress));
    }

    /// <summary>What he got hold of instead, as people do where things lie close together, he puts down again.</summary>
    internal static IEnumerator<Wait> Take(Entity thing)
    {
        ECommand command = thing is MainCarPart { Flags.IsInstalled: true } ? ECommand.Uninstall : ECommand.Grab;
        // If he holds it already, no key is pressed. Otherwise each of the three rounds starts by
        // emptying the hands, which also gets rid of a wrong thing taken in the round before.
        for (int i = 0; i < 3 && Player.state.entHeldMain != thing; i++)
        {
            // What hangs or stands in its place is taken out of that.
            Entity? place = thing.Object.Parent?.GetUpwards<Entity>();
            // For these slots it is the slot he must look at, not the thing in it, and a fuel
            // gun's slot has a command of its own.
            bool isInPlace = place is GenericItemSlot or FuelGunSlot;
            if (Player.state.HoldsSomething()) yield return Wait.For(DropIt());
            // Asked again in each round, because a failed one may have changed whether the part is
            // installed. Open does nothing when no door is in the way.
            if (thing is MainCarPart { Flags.IsInstalled: true } || IsOnSeat(thing)) yield return Wait.For(Open(DoorTo(thing)));
            yield return Wait.For(new DemoPerson().LookAt(isInPlace ? place!.Object : thing.Object));
            yield return Wait.For(Command(place is FuelGunSlot ? ECommand.UninstallFuelgun : command));
            yield return Wait.Seconds(0.6f);
        }
        if (Player.state.entHeldMain != thing) throw new DemoFailure($"it did not come along: {Describe(Player.state)}");
    }

    internal static IEnumerator<Wait> Fit()
    {
        MainCarPart part = Player.state.HeldPart ?? throw new DemoFailure("there is no part in the hands");
        // A shut lid over the part's place comes first; only without one is a cabin door looked
        // for.
        yield return Wait.For(Open(Player.car?.Doors.ShutLidOver(part.PlaceID) ?? DoorTo(part)));
        // The part itself is in his hands, so he aims at its ghost instead.
        yield return Wait.For(new DemoPerson().LookAt(part.ghost.Object));
        yield return Wait.For(Command(ECommand.Install));
        yield return Wait.Seconds(0.5f);
        if (!part.Flags.IsInstalled) throw new DemoFailure($"'{part.Object.Name}' does not fit; missing: {string.Join(", ", Player.assembler!.Container.MustInstallList)}");
    }

    /// <summary>
    /// Null means that nothing is in the way, so callers hand over what they found unchecked. The
    /// lid must be a shut one, as opening and closing are the same command.
    /// </summary>
    static IEnumerator<Wait> Open(DoorCarPart? lid)
    {
        if (lid == null) yield break;
        yield return Wait.For(new DemoPerson().LookAt(lid.Object));
        // From there he may reach in where a pane is still missing.
        if (Player.state.HeldPart is { } held && Player.Eyes.LidBefore(held) != lid) yield break;
        yield return Wait.For(Command(ECommand.OpenClose));
        // Time for the lid to swing before the caller looks past it.
        yield return Wait.Seconds(1);
    }

    /// <summary>
    /// Comparing with true makes a missing car or trunk count as "no".
    /// </summary>
    static bool IsOnSeat(Entity thing) => thing.Object.Get<TrunkItem>() is { isInTrunk: true } && Player.car?.trunk?.IsOnSeat(thing.Transform) == true;

    /// <summary>The shut one through which he would reach a place in the cabin from beside the car.</summary>
    static DoorCarPart? DoorTo(Entity thing)
    {
        // Parts whose place is outside the cabin need no door. Other things are not sorted out
        // here, which is why Take asks IsOnSeat first.
        if (Player.car is not { } car || thing is MainCarPart one && !Player.assembler!.Container.partsConfig.inCabin.Contains(one.PlaceID)) return null;
        // A part counts by the place where it belongs, not by where it is now, since Fit asks
        // while it is still in the hands.
        Vector3 place = (thing as MainCarPart)?.heldPart.GetWorldInstalledPosition() ?? thing.Transform.Position;
        // In the car's own space the sign of X tells the side. A place at 0.6 is tried from 1 m
        // farther right; one at 0.1 is within InMiddle, so with the player at -1.2 it is tried
        // from the left, where he stands.
        float side = car.Transform.PointToLocal(place).X, hisSide = car.Transform.PointToLocal(Player.Transform.Position).X;
        return Player.Eyes.DoorBefore(thing, place + BesideDoor * MathF.Sign(MathF.Abs(side) > InMiddle ? side : hisSide) * car.Transform.Right + AboveDoor * Vector3.UnitY);
    }

    internal static IEnumerator<Wait> DropIt()
    {
        // Before an open trunk it would only go back into that.
        if (Player.state.mainCommand == ECommand.PutIntoTrunk) yield return Wait.For(new DemoPerson().Face(Player.Transform.Position - Player.Transform.Forward));
        // The command only starts it; the method returns once the hands are empty, so that the
        // caller can grab the next thing.
        yield return Wait.For(Command(ECommand.Drop));
        while (Player.state.HoldsSomething()) yield return Wait.Frame;
    }

    /// <param name="isInTime">He waits for each bolt until the wrench comes round.</param>
    internal static IEnumerator<Wait> Tighten(MainCarPart part, bool isInTime = false)
    {
        while (Player.Building.IsAtWorkOn(part)) yield return Wait.Frame;
        // Asked only after work under way on the part has ended, because that may have made it
        // tight.
        if (Player.assembler!.IsFullInstalledPlaceID(part.PlaceID)) yield break;
        yield return Wait.For(Open(DoorTo(part)));
        // Each round looks and enters screwing anew. The inner loop ends when the part is tight or
        // when DoMove turns true before that, and then the next round takes up the remaining
        // bolts. Using up all rounds throws nothing, so a demo learns the result from "tight
        // THING".
        for (int i = 0; i < TriesToTighten && !Player.assembler!.IsFullInstalledPlaceID(part.PlaceID); i++)
        {
            yield return Wait.For(new DemoPerson().LookAt(part.Object));
            yield return Wait.For(Command(ECommand.EnterScrewing));
            yield return Wait.Seconds(1);
            // Somebody may speak to him before the last bolt is tight.
            while (!Player.assembler.IsFullInstalledPlaceID(part.PlaceID) && !Player.DoMove)
            {
                // On a touch screen he taps the first bolt that is not yet in; with none left to
                // tap, or without such a screen, the main key does it.
                yield return Wait.For(Stage.Current.Input.HasTouchScreen && Array.Find(((CarPartWithScrews)part).Screws, static screw => !screw.isInstalled) is { } bolt ? Tap(bolt.Transform.Position) : Hold(Key.E, ShortPress));
                // In time, he goes on waiting while the wrench has more than 0.05 s to go: at -0.2
                // he waits, at -0.04 he presses.
                yield return Wait.Seconds(isInTime ? 2 * ShortPress : 0.3f);
                while (isInTime && Player.state.entHeldMain is Wrench { isTurning: true, SinceRound: < -ShortPress }) yield return Wait.Frame;
            }
        }
        // The last bolt of a customer's car is followed by a look at it.
        for (double latest = Stage.Current.Clock.Seconds + UntilFree; !Player.DoMove && Stage.Current.Clock.Seconds < latest;) yield return Wait.Frame;
    }

    /// <summary>With a finger, where it stands on the screen.</summary>
    internal static IEnumerator<Wait> Tap(Vector3 thing)
    {
        // Differs from the fingers DemoThumbs walks and looks with, so a tap does not lift those.
        const int finger = 9;
        Vector3 seen = Stage.Current.Drawing.Camera!.ToScreen(thing);
        var place = new Vector2(seen.X, seen.Y);
        Stage.Current.Interface.Pointers.Press(finger, place);
        yield return Wait.RealSeconds(ShortPress);
        Stage.Current.Interface.Pointers.Release(finger, place);
    }

    /// <summary>
    /// Goes into the failure messages; the distance is left out when he looks at nothing.
    /// </summary>
    internal static string Describe(PlayerState state) =>
        $"he holds {Name(state.entHeldMain)} and looks at {Name(state.entLookAt)}, {(state.entLookAt == null ? "" : $"{state.DistanceToCastedObject:0.0} m away, ")}which offers {state.mainCommand} and {state.otherCommand}";

    /// <summary>
    /// An entity that is no longer alive reads as "nothing", just as null does.
    /// </summary>
    internal static string Name(Entity? entity) => entity.IsAlive() ? $"'{entity.Object.Name}'" : "nothing";
}
