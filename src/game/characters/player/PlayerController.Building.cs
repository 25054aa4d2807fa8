/*
 * Turns bolts, fits the held part and takes parts off the car. Install, Uninstall and
 * EnterScrewing reach it through actionsMap, which ExecuteCommand consults only once NeededFor
 * finds nothing missing. The assembler decides whether a part goes on or comes off; the hand,
 * sounds, springs and outline follow only when it agrees. Fitting empties the hand through
 * SetHeldPartNull and OnResetHeldPart, while taking off fills it again through TakePart.
 */
namespace Kestrum;

public sealed partial class PlayerController
{
    const float BoltReach = 2.5f, SecondsOfFlight = 0.36f, SecondsOfPride = 0.45f;

    /// <summary>
    /// Null until SetAssemblerAndCar, which makes a new one for each assembler.
    /// </summary>
    FitHelp? fitHelp;

    /// <summary>Called for each touch while he holds the wrench to a part. True when its last bolt is tight.</summary>
    public bool TryScrewBolt(Vector2 screenPosition)
    {
        (Vector3 from, Vector3 way) = Stage.Drawing.Camera!.RayAt(screenPosition);
        return Stage.Physics.Ray(from, way, BoltReach, LayerMask.Of(Layer.Bolt), out Hit hit) && hit.Object.Get<ScrewView>() is { } screw && TryScrewBolt(screw);
    }

    /// <summary>One at a time: the wrench must have turned the last one.</summary>
    public bool TryScrewBolt(ScrewView screw)
    {
        state.IsHolding(out Wrench? wrench);
        // Without a wrench in his hand it still goes on: only a wrench in mid-turn holds it up.
        // False also comes back when nothing was turned.
        if (screw.isInstalled || wrench is { isTurning: true } || screw.Object.GetUpwards<CarPartWithScrews>() is not { } part) return false;

        assembler!.Bolts.ScrewBolt(part, screw, true);
        world.happenings.Tell(What.BoltTightened, part.PlaceID);
        wrench?.Turn(screw, part);
        world.asmSounds?.PlayScrewInstalled();
        // Asked after ScrewBolt, so that the bolt just turned counts.
        return assembler.IsAssembledPlaceID(part.PlaceID);
    }

    void AddBuildingCommands()
    {
        actionsMap[ECommand.Install] = CommandInstall;
        actionsMap[ECommand.Uninstall] = CommandUninstall;
        actionsMap[ECommand.EnterScrewing] = CommandEnterScrewing;
    }

    void GrabCarPart(MainCarPart part)
    {
        if (WorldState.InteractionBlocked) return;
        TakePart(part);
    }

    void TakePart(MainCarPart part)
    {
        // Skips the InteractionBlocked check of GrabCarPart, because CommandUninstall has already
        // asked MayBuild.
        PickupCarPart(part);
        assembler?.SetHeldPart(part);
        fitHelp?.OnTaken(part);
    }

    void CommandInstall()
    {
        if (!MayBuild || state.HeldPart is not { } part) return;
        // A multi-socket part seen at a ghost instead of a MultiSocket still falls through to
        // InstallCarPart.
        if (part.Flags.IsMultiSocket && state.entLookAt is MultiSocket socket) InstallIntoMultiSocket(part, socket);
        else if (state.entLookAt is CarPartGhost) InstallCarPart(part);
    }

    void InstallCarPart(MainCarPart part)
    {
        if (part.Flags is { isWheel: true, isBalanced: false })
        {
            Say("prompt_wheel_not_balanced", 1);
            if (Asm?.wheelBalancerControls is { wheelBalancerSlot.isWheelAttached: false } machine) machine.ToggleVisualization(true);
            return;
        }
        if (part.Flags.broken) Say("id_cant_install_broken_part");
        if (!(part.Flags.IsMusic ? assembler!.Music.TryInstallMusicHeldPart(part, ignoreRequirements: false) : assembler!.TryInstallHeldPart(part))) return;
        // Gets the part handed over, since the hand is emptied while it still flies.
        StartRoutine(ClickIn(part));
        SetHeldPartNull();
        assembler.OnResetHeldPart(part);
        if (part is MusicCarPart music) ProcessMusicPartInstalled(music);
    }

    /// <summary>When it has flown to its place, and the car gives under it.</summary>
    IEnumerator<Wait> ClickIn(MainCarPart part)
    {
        yield return Wait.Seconds(SecondsOfFlight);
        world.asmSounds?.PlayCarPartInstalled();
        car?.springs.Push(part.Transform.Position, part.weight);
        // Within those 0.36 seconds it may have come off again; then no outline is forced.
        // Otherwise it goes out after 0.36 + 0.45 = 0.81 seconds.
        if (!part.Flags.IsInstalled) yield break;
        part.ForceOutlineFitted();
        yield return Wait.Seconds(SecondsOfPride);
        part.ForceOutlineOff();
        // Brings the hover back if he still looks at it.
        if (state.entLookAt == part) part.HoverOn();
    }

    void CommandUninstall()
    {
        if (!MayBuild || state.entLookAt is not MainCarPart part) return;
        if (car?.State.engineRunning == true)
        {
            Say("msg_cant_assemble_car_running");
            return;
        }
        if (!(part.Flags.IsMultiSocket ? assembler!.Speakers.TryUninstallMultisocketPart(part) : assembler!.TryUninstall(part)))
        {
            fitHelp?.OnRefusedToComeOff();
            return;
        }
        world.asmSounds?.PlayCarPartDetached();
        TakePart(part);
    }

    void CommandEnterScrewing()
    {
        if (state.entLookAt is not CarPartWithScrews part || assembler == null) return;
        // Comes before the wrench, as TakeWrenchFromBelt really puts it into his hand, and that
        // would be for nothing here.
        if (assembler.Progress.HasChildInstalled(part.PlaceID)) Say("msg_has_installed_child");
        else if (state.entHeldMain is not Wrench && !TakeWrenchFromBelt()) Say("prompt_wrench_required");
        else sm?.EnterOnNewLayer<StateScrewingCarPart>();
    }

    internal static void Say(string key, float showDuration = 2) => PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(key, showDuration, 1));
}
