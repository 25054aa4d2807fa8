namespace Kestrum;

/// <summary>Parts onto the car and off it, and their bolts.</summary>
public sealed class PlayerBuilding(PlayerController player)
{
    const float BoltReach = 2.5f, SecondsInHand = 0.36f, SecondsOfPride = 0.45f;

    /// <summary>In seconds: coming out, for one and for all of a part.</summary>
    const float LongestBolt = 0.25f, LongestBolts = 0.8f;

    /// <summary>After so many bolts he needs half the time for one. Before a car is done his hands are as quick as they get.</summary>
    const float BoltsToLearn = 25, Quickest = 0.4f;

    /// <summary>In seconds, for one bolt and for all of a part whose like he has done before.</summary>
    const float QuickBolt = 0.13f, QuickBolts = 0.6f;

    /// <summary>Of a beginner's time, for a bolt of a part whose like he has done before.</summary>
    const float ShareByHeart = 0.4f;

    /// <summary>Quicker than that nobody feels a bolt turn.</summary>
    const float LeastShare = 0.3f;

    const int WheelTurns = 3;
    const float SecondsOfSpin = 2.6f, HandsOff = 0.7f;

    /// <summary>From here on he hears how many parts are left.</summary>
    const int LastStretch = 15;

    /// <summary>Each of the last parts rings so much higher than the one before.</summary>
    const float HigherEach = 0.045f;

    static readonly string[] sides = [" fl", " fr", " rl", " rr", " l", " r", " front", " back", " rear"];

    /// <summary>Of his wrench, at the part that he works on.</summary>
    public readonly Swing swing = new();

    /// <summary>His hands find its bolts without his eyes, and no key is asked for.</summary>
    MainCarPart? atWorkOn;

    internal FitHelp? fitHelp;

    /// <summary>What he put on last, by his own hands.</summary>
    public MainCarPart? LastFitted { get; private set; }

    /// <summary>Of what a beginner takes for a bolt: his hands learn with each one.</summary>
    public float ShareOfTime => MathF.Max(1 / (1 + player.world.Data.statsData.screwsInstalled / BoltsToLearn), Quickest);

    /// <summary>Whatever would be next in line: what he has just fitted needs only its bolts, and whoever holds the wrench looks for some.</summary>
    public MainCarPart? LooseOne => LastFitted.IsAlive() && IsLoose(LastFitted) && LastFitted != atWorkOn ? LastFitted : player.state.entHeldMain is Wrench ? LeftLoose : null;

    /// <summary>That one, while he stands at it.</summary>
    public MainCarPart? WorksAt
    {
        get
        {
            if (LooseOne is not { } loose) return null;
            Vector3 hands = player.Transform.Position + Vector3.UnitY;
            foreach (Collider place in loose._colliders)
                if (Vector3.DistanceSquared(place.ClosestPoint(hands), hands) < player.config.InteractDistance * player.config.InteractDistance) return loose;
            return null;
        }
    }

    /// <summary>Perhaps since yesterday.</summary>
    public MainCarPart? LeftLoose
    {
        get
        {
            if (player.assembler is { } assembler)
                foreach (string place in assembler.Container.WholeSequenceOfParts)
                    if (assembler.GetCurrentPart(place) is { } part && IsLoose(part))
                        return part;
            return null;
        }
    }

    /// <summary>Of the part that he works on: the one that he turned last.</summary>
    public ScrewView? LastBolt { get; private set; }

    /// <summary>He has tightened such a part before: his hands find one bolt after the other.</summary>
    public bool GoesOnByHeart { get; private set; }

    /// <summary>Called for each touch while he holds the wrench to a part. True when its last bolt is tight.</summary>
    public bool TryScrewBolt(Vector2 screenPosition, bool isInTime = false)
    {
        (Vector3 from, Vector3 way) = player.Stage.Drawing.Camera!.RayAt(screenPosition);
        return player.Stage.Physics.Ray(from, way, BoltReach, LayerMask.Of(Layer.Bolt), out Hit hit) && hit.Object.Get<ScrewView>() is { } screw && TryScrewBolt(screw, isInTime: isInTime);
    }

    /// <summary>One at a time: the wrench must have turned the last one.</summary>
    /// <param name="within">Seconds, when his hands know the part: while one bolt still turns they are at the next.</param>
    /// <param name="isInTime">He came to it just as the wrench had turned the one before.</param>
    public bool TryScrewBolt(ScrewView screw, float? within = null, bool isInTime = false)
    {
        player.state.IsHolding(out Wrench? wrench);
        if (screw.isInstalled || within == null && wrench is { isTurning: true } || screw.Object.GetUpwards<CarPartWithScrews>() is not { } part) return false;

        if (within == null) swing.Turn(isInTime);
        LastBolt = screw;
        screw.ShareOfTime = within != null ? ShareByHeart : MathF.Max(ShareOfTime * swing.ShareOfTime, LeastShare) * (wrench?.Slowness ?? 1);
        screw.ReachedAfter = within / 3 ?? Wrench.ToBoltSeconds;
        Tighten(screw, part);
        wrench?.Turn(screw, part, within);
        player.world.asmSounds?.PlayTurning(wrench?.TurningSound);
        if (!player.assembler!.IsAssembledPlaceID(part.PlaceID)) return false;
        player.StartRoutine(AnswerOnceTight(screw, part));
        Learn(part);
        return true;
    }

    /// <summary>Already while he looks at it from near.</summary>
    IEnumerator<Wait> AnswerOnceTight(ScrewView last, MainCarPart part)
    {
        while (last.IsAlive() && !last.IsIn) yield return Wait.Frame;
        if (part.Flags.IsInstalled) player.car?.Answers.To(part.Fit);
    }

    /// <summary>What he did in one go his hands know from then on, and all else the second time.</summary>
    void Learn(MainCarPart part)
    {
        string kind = KindOf(part);
        if (KnownByHeart.Contains(kind)) return;
        if (swing.HasNone || swing.IsInOneGo || Skills.doneOnce.Remove(kind)) KnownByHeart.Add(kind);
        else Skills.doneOnce.Add(kind);
    }

    void Tighten(ScrewView screw, CarPartWithScrews part)
    {
        player.assembler!.Bolts.ScrewBolt(part, screw, true);
        player.world.happenings.Tell(What.BoltTightened, part.PlaceID);
    }

    /// <summary>One word for a part that is done. Near the end it is followed by how many are left.</summary>
    public void Praise(MainCarPart part)
    {
        // Nobody can resist giving it a push, as long as it hangs in the air.
        if (part.Flags.isWheel && player.car is { IsLifted: true }) part.Transform.TurnBy(new Vector3(360 * WheelTurns, 0, 0), SecondsOfSpin).With(Ease.OutCubic).After(HandsOff);
        PartFit fit = part.Fit;
        bool works = !fit.needsPower || player.car is { Lights.HasPower: true };
        if (works && fit.needsPower)
        {
            player.car!.Lights.TryOut();
            part.Object.Get<CarBattery>()?.Spark();
        }
        int left = player.assembler is { Container: { carData.assembledFirstTime: false } car } && !WorldState.WorksForCustomer ? car.totalCount - car.installedCount : 0;
        bool isByHeart = GoesOnByHeart && part is CarPartWithScrews { ScrewsCount: > 0 };
        if (isByHeart && !Skills.isExplained) SmallPraise.Say("praise_known");
        else
        {
            // Nobody believes that what is crumpled shuts cleanly.
            bool isSound = works && player.car?.Quorv.Damage?.IsBent(part.Object) != true;
            string? own = isSound && fit.praise != "" ? fit.praise : null;
            string word = swing.IsInOneGo ? "praise_in_one_go" : own ?? (fit.clicksIn ? "praise_clicked" : "praise_tight");
            if (left is > 0 and <= LastStretch) SmallPraise.CountDown(word, left, 1 + (LastStretch - left) * HigherEach);
            else if (swing.IsInOneGo && own != null) SmallPraise.SayBoth(own, word);
            else SmallPraise.Say(word);
        }
        Skills.isExplained |= isByHeart;
    }

    SkilledHands Skills => player.world.ds.GetOrLoad<SkilledHands>();
    List<string> KnownByHeart => Skills.knownByHeart;

    static string KindOf(MainCarPart part) => Array.Find(sides, part.PlaceID.EndsWith) is { } side ? part.PlaceID[..^side.Length] : part.PlaceID;

    internal bool IsAtWorkOn(Entity? thing) => thing != null && thing == atWorkOn;

    internal static bool IsLoose(Entity thing) => thing is CarPartWithScrews { Flags: { IsInstalled: true, locked: false } } part && Array.Exists(part.Screws, static screw => !screw.isInstalled);

    internal void AddBuildingCommands()
    {
        player.actionsMap[ECommand.Install] = CommandInstall;
        player.actionsMap[ECommand.Uninstall] = CommandUninstall;
        player.actionsMap[ECommand.EnterScrewing] = CommandEnterScrewing;
    }

    internal void GrabCarPart(MainCarPart part)
    {
        if (WorldState.InteractionBlocked) return;
        TakePart(part);
    }

    void TakePart(MainCarPart part, float boltSeconds = 0)
    {
        player.Hands.PickupCarPart(part, boltSeconds);
        player.assembler?.SetHeldPart(part);
        fitHelp?.OnTaken(part);
    }

    void CommandInstall()
    {
        if (!WorldState.MayBuild || player.state.HeldPart is not { } part) return;
        // A car that is worked on stands firm.
        player.Seat.TryStopEngine();
        if (part.Flags.IsMultiSocket && player.state.entLookAt is MultiSocket socket) player.Hands.InstallIntoMultiSocket(part, socket);
        else if (player.state.entLookAt is CarPartGhost) InstallCarPart(part);
    }

    void InstallCarPart(MainCarPart part)
    {
        Matrix4x4 held = part.Transform.ToWorld;
        if (!(part.Flags.IsMusic ? player.assembler!.Music.TryInstallMusicHeldPart(part, ignoreRequirements: false) : player.assembler!.TryInstallHeldPart(part))) return;
        LastFitted = part;
        swing.Begin();
        Skills.partsFitted++;
        GoesOnByHeart = IsLoose(part) && KnownByHeart.Contains(KindOf(part)) && player.Belt.HasWrench && part != player.car?.Doors.hood; // whose push ends a car
        if (part.Fit.clicksIn || GoesOnByHeart && part.Fit.waitsAt > 0) player.assembler.Bolts.Finish(part);
        else if (IsLoose(part) && !GoesOnByHeart) part.heldPart.WaitsAt = part.Fit.waitsAt;
        atWorkOn = GoesOnByHeart && IsLoose(part) ? part : null;
        player.assembler.Sequence.GoOnFrom(part);
        player.Eyes.StayOn(part);
        player.Closer.At(part, part.Fit.seconds);
        player.StartRoutine(ClickIn(part));
        player.Hands.SetHeldPartNull();
        player.animator?.Bring(part.Transform, held, part.Fit.seconds);
        player.assembler.OnResetHeldPart(part);
        if (part is MusicCarPart music) player.Hands.TellMusicPart(music);
    }

    /// <summary>When it has flown to its place, and the car gives under it.</summary>
    IEnumerator<Wait> ClickIn(MainCarPart part)
    {
        float seconds = part.Fit.seconds;
        if (!part.WantsPush) PlayFitted(part, seconds);
        yield return Wait.Seconds(SecondsInHand);
        if (part.Flags.IsInstalled) player.ExpectTap();
        bool isByHeart = GoesOnByHeart && LastFitted == part;
        // Whoever keeps the key down wants it tight as well, and bends down to its bolts while it settles.
        if (!isByHeart && player.HoldsMain && player.state.entLookAt == part && IsLoose(part)) player.QueueCommand(ECommand.EnterScrewing);
        yield return Wait.Seconds(MathF.Max(seconds - SecondsInHand, 0));
        if (!part.Flags.IsInstalled) yield break;
        if (part.WantsPush) player.world.asmSounds?.PlayLanded(isHeavy: false, part.Transform.Position);
        player.car?.springs.Push(part.Transform.Position, isByHeart ? BlowOf(part) : part.weight);
        if (part.Fit.clicksIn) player.world.asmSounds?.PlayBoltTight(0, part.Transform.Position);
        if (isByHeart && IsLoose(part)) yield return Wait.For(TightenByHeart((CarPartWithScrews)part));
        else if ((part.Fit.clicksIn || isByHeart || part is not CarPartWithScrews { ScrewsCount: > 0 }) && !part.Flags.IsMusic)
        {
            player.car?.Answers.To(part.Fit);
            Praise(part);
        }
        part.ForceOutlineFitted();
        yield return Wait.Seconds(SecondsOfPride);
        part.ForceOutlineOff();
        player.Eyes.OutlineAgain(part);
    }

    /// <summary>While he already looks for the next part. Who takes it off again stops that.</summary>
    IEnumerator<Wait> TightenByHeart(CarPartWithScrews part)
    {
        float each = MathF.Min(QuickBolt, QuickBolts / part.ScrewsCount);
        for (ScrewView? last = null; part.Flags.IsInstalled && (last = part.NextAfter(last)) != null;)
        {
            TryScrewBolt(last, each);
            yield return Wait.Seconds(each);
        }
        if (atWorkOn == part) atWorkOn = null;
        if (!part.Flags.IsInstalled) yield break;
        player.ExpectOnceMore();
        Praise(part);
    }

    void PlayFitted(MainCarPart part, float after)
    {
        if (player.world.asmSounds is { } sounds) player.StartRoutine(sounds.PlayCarPartInstalled(part.PlaceID, part.heldPart.GetWorldInstalledPosition(), after));
    }

    /// <summary>A door falls shut, a seat locks on its rails: all that one hears and feels of it comes now.</summary>
    IEnumerator<Wait> PushHome(MainCarPart part)
    {
        part.PushHome();
        player.Closer.At(part, HeldCarPart.PushSeconds);
        player.animator?.Push(part.heldPart.GetWorldInstalledAimPosition());
        player.assembler!.Bolts.Finish(part);
        Learn(part);
        player.ExpectTap();
        PlayFitted(part, HeldCarPart.PushSeconds);
        yield return Wait.Seconds(HeldCarPart.PushSeconds);
        player.car?.springs.Push(part.Transform.Position, BlowOf(part));
        Praise(part);
    }

    /// <summary>What falls shut makes the whole car nod.</summary>
    static float BlowOf(MainCarPart part) => part is DoorCarPart ? float.MaxValue : part.weight;

    void CommandUninstall()
    {
        if (!WorldState.MayBuild || player.state.entLookAt is not MainCarPart part) return;
        ScrewView[] tight = part is CarPartWithScrews bolted ? Array.FindAll(bolted.Screws, static bolt => bolt.isInstalled) : [];
        if (part.Flags.IsMultiSocket ? player.assembler!.Speakers.TryUninstallMultisocketPart(part) : player.assembler!.TryUninstall(part)) TakePart(part, TurnOut(tight));
    }

    /// <summary>One after the other, so that one sees and hears what held the part. Returns how long that takes.</summary>
    static float TurnOut(ScrewView[] bolts)
    {
        float each = MathF.Min(LongestBolt, LongestBolts / bolts.Length);
        for (int i = 0; i < bolts.Length; i++) bolts[i].TurnOut(each * i, each);
        return each * bolts.Length;
    }

    void CommandEnterScrewing()
    {
        if (player.state.entLookAt is not CarPartWithScrews part || player.assembler == null || part == atWorkOn) return;
        swing.Begin();
        LastBolt = null;
        if (part.WantsPush)
        {
            player.StartRoutine(PushHome(part));
            return;
        }
        GoesOnByHeart = KnownByHeart.Contains(KindOf(part));
        if (player.state.entHeldMain is not Wrench && !player.Belt.TakeWrenchFromBelt()) return;
        player.Closer.End();
        player.sm?.EnterOnNewLayer<StateAtBolts>();
    }

    internal Need? NeededToFit()
    {
        if (player.state.HeldPart is not { Flags: { IsMultiSocket: false } flags } part || player.assembler is not { } assembler) return null;
        if (part == player.car?.Doors.FuelCap && player.car.Tanks.HasAnythingInFuelSlot()) return new Need("msg_empty_fuel_slot");
        return NeededToOpen(part) ?? assembler.NeededToInstall(part) ?? (flags is { isWheel: true, isBalanced: false } ? new Need("prompt_wheel_not_balanced") : player.car?.IsTooLowFor(part.PlaceID) == true ? new Need(player.car.IsBesideLift ? "step_park_on_lift" : "step_raise_lift") : IsBelowHim(part, assembler) ? new Need("step_crouch") : null);
    }

    Need? NeededToOpen(MainCarPart part) => player.Eyes.LidBefore(part)?.doorType switch
    {
        null => null,
        EDoorType.Hood => new Need("promt_remove_hood"),
        EDoorType.Trunk => new Need("prompt_open_trunk"),
        _ => new Need(player.Eyes.IsOpenAcross(part) ? "prompt_open_or_round" : "prompt_open_door"),
    };

    /// <summary>Out in the yard there is no lift, and nobody reaches through a car.</summary>
    bool IsBelowHim(MainCarPart part, CarAssembler assembler) =>
        player is { car.State.isInsideGarage: false, state.flags.IsCrouching: false } && !WorldState.WorksForCustomer && assembler.Container.partsConfig.belowFloor.Contains(part.PlaceID);

    /// <summary>Wherever he looks: without it he carries a part about and does not know what for.</summary>
    internal Need? NeededBeforeHeld() => player.state.HeldPart switch
    {
        { Flags.broken: true } => new Need("id_cant_install_broken_part"),
        { Flags.IsMultiSocket: false } part => player.assembler?.NeededToInstall(part) ?? NeededToOpen(part),
        _ => null,
    };

    internal Need? NeededToRemove()
    {
        if (player.state.entLookAt is not MainCarPart part || player.assembler is not { } assembler) return null;
        if (player.car?.State.engineRunning == true) return new Need("msg_cant_assemble_car_running");
        // Whoever presses the wrong key at an open lid wanted it shut, and not in his arms. A customer may have asked for a new one.
        if (!WorldState.WorksForCustomer && part is DoorCarPart { Flags.isOpen: true } && assembler.IsAssembledPlaceID(part.PlaceID)) return new Need("msg_close_first");
        return !part.Flags.IsMultiSocket && assembler.Rules.FindInstalledOn(part.ID) is { } above ? new Need("must remove", above) : null;
    }

    internal Need? NeededToTighten()
    {
        if (player.state.entLookAt is not CarPartWithScrews { WantsPush: false } part || player.assembler is not { } assembler) return null;
        // What hangs on it hides its bolts; a speaker or a radio does not, nor does what a door carries.
        if (part is not DoorCarPart && assembler.Rules.FindInstalledOn(part.ID, withMusic: false) is { } above) return new Need("must remove", above);
        return player.state.entHeldMain is Wrench || player.Belt.HasWrenchAtBelt ? null : new Need("prompt_wrench_required");
    }
}
