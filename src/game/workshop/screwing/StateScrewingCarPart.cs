namespace Kestrum;

/// <summary>The player turns the bolts of one part, and sees nothing else.</summary>
public sealed class StateScrewingCarPart(GameWorld world, GameStateMachine sm, PlayerController player, TouchScrewInput input, ScrewCamera camera, ScrewingBoltsUI ui) : StateAtBolts(sm)
{
    const float MoveSeconds = 0.7f, AfterLastBolt = 0.4f, TakesOff = 0.3f, Enjoys = 0.5f;

    /// <summary>In seconds, for a part that his hands know: there and back, for one bolt and for all of them.</summary>
    const float QuickFlight = 0.28f, QuickBolt = 0.18f, QuickBolts = 0.75f, AfterQuickBolt = 0.25f;

    /// <summary>Each press in time clicks so much higher than the one before.</summary>
    const float HigherEach = 0.08f;

    /// <summary>Of the height of the screen: a finger covers more than the bolt that it means.</summary>
    const float Fingertip = 0.09f;

    CarPartWithScrews? _carPart;
    bool _active, _isNextWaiting;

    public override Task Enter(CancellationToken token)
    {
        if (player.state.entLookAt is not CarPartWithScrews part)
        {
            Clog.LogError("There is no part with bolts to look at.");
            return Task.CompletedTask;
        }
        (_active, _isNextWaiting, _carPart) = (true, false, part);
        bool isByHeart = player.Building.GoesOnByHeart;
        player.attention.Take(this, Holds.Everything, input);
        if (!isByHeart)
        {
            input.OnTouch += OnTouch;
            input.OnExit += ReturnFromState;
        }

        // Back from its bolts he sees again what his keys act on.
        player.Eyes.Outline(false);
        part.OutlineOff();
        var loose = new List<int>(part.ScrewsCount);
        player.assembler!.Bolts.GetUnscrewedBolts(part.ID, loose);
        part.SetScrewsHighlighted(loose);
        player.state.IsHolding(out Wrench? wrench);
        wrench?.TakeFor(part);
        part.AsAtHome(() => camera.ShowAt(part, isByHeart ? QuickFlight : ScrewCamera.FlightSeconds));
        ui.Show(part, isByHeart ? null : ReturnFromState);
        ui.Ring.Show(isByHeart ? null : wrench);
        ui.Ring.GoTo(part.NextAfter(null));
        if (wrench != null)
        {
            wrench.WaitBefore(camera.Transform, isByHeart ? QuickFlight : MoveSeconds);
            player.animator?.TurnFromNear(wrench);
        }
        world.sm!.StartRoutine(isByHeart ? TightenByHeart(part) : GoOnWhileHeld(part));
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        if (!_active) return Task.CompletedTask;
        _active = false;
        input.OnTouch -= OnTouch;
        input.OnExit -= ReturnFromState;
        player.attention.GiveBack(this);
        player.ComeBackFromBolts();
        _carPart?.DisableScrewingMode();
        camera.Hide();
        ui.Hide();
        player.animator?.StopWorkingFromNear();
        player.Belt.PutWrenchBack();
        return Task.CompletedTask;
    }

    /// <summary>At a point of the screen; a key takes the next bolt. Who is faster than the wrench has one touch remembered.</summary>
    void OnTouch(Vector2? point)
    {
        if (_isNextWaiting) return;
        bool isInTime = player.state.IsHolding(out Wrench? wrench) && Swing.IsInTime(wrench.SinceRound, wrench.TurnSeconds) && !_carPart!.GetState();
        ui.Ring.Answer(isInTime);
        if (isInTime) world.asmSounds?.PlayBoltTight(0, wrench!.Transform.Position, 1 + player.Building.swing.InARow * HigherEach);
        if (wrench is { isTurning: true }) world.sm!.StartRoutine(TouchAfterTurning(wrench, point, isInTime));
        else Turn(point, isInTime);
    }

    void Turn(Vector2? point, bool isInTime = false)
    {
        if (_carPart!.GetState()) return;
        if (point is { } at) TurnBoltAt(at, isInTime);
        else TurnNextBolt(_carPart, isInTime: isInTime);
        ui.Ring.GoTo(_carPart.NextAfter(player.Building.LastBolt));
    }

    void TurnNextBolt(CarPartWithScrews part, float? within = null, bool isInTime = false)
    {
        if (part.NextAfter(player.Building.LastBolt) is { } next) player.Building.TryScrewBolt(next, within, isInTime);
    }

    void TurnBoltAt(Vector2 point, bool isInTime)
    {
        if (player.Building.TryScrewBolt(point, isInTime)) return;
        ScrewView? nearest = null;
        float least = Fingertip * player.Stage.Interface.ScreenSize.Y;
        foreach (ScrewView screw in _carPart!.Screws)
        {
            Vector3 seen = player.Stage.Drawing.Camera!.ToScreen(screw.Transform.Position);
            if (screw.isInstalled || Vector2.Distance(new Vector2(seen.X, seen.Y), point) is var away && away >= least) continue;
            (nearest, least) = (screw, away);
        }
        // Beside them all he goes on with the next one, as with a key.
        if (nearest != null) player.Building.TryScrewBolt(nearest, isInTime: isInTime);
        else TurnNextBolt(_carPart, isInTime: isInTime);
    }

    IEnumerator<Wait> TouchAfterTurning(Wrench wrench, Vector2? point, bool isInTime)
    {
        _isNextWaiting = true;
        while (_active && wrench.isTurning) yield return Wait.Frame;
        _isNextWaiting = false;
        if (_active) Turn(point, isInTime);
    }

    /// <summary>As a mechanic does: the wrench is hardly off one bolt when it sits on the next. Nothing is left to do after the last one, whoever has turned it.</summary>
    IEnumerator<Wait> GoOnWhileHeld(CarPartWithScrews part)
    {
        bool wasTurning = false, isDone = false;
        while (_active && _carPart == part)
        {
            player.state.IsHolding(out Wrench? wrench);
            bool isTurning = wrench is { isTurning: true };
            if (wasTurning && !isTurning) camera.Jolt(wrench?.Jolt ?? 0);
            wasTurning = isTurning;
            if (!isDone && part.GetState())
            {
                isDone = true;
                world.sm!.StartRoutine(ReturnSoon());
            }
            if (!isTurning && isDone) yield break;
            if (!isTurning && input.IsHeldOn && !_isNextWaiting) Turn(null);
            yield return Wait.Frame;
        }
    }

    /// <summary>Whoever presses anything has seen enough: the last bolts turn while he is on his way back.</summary>
    IEnumerator<Wait> TightenByHeart(CarPartWithScrews part)
    {
        yield return Wait.Frame;
        int loose = part.Screws.Count(static screw => !screw.isInstalled);
        float each = MathF.Min(QuickBolt, QuickBolts / loose);
        double due = player.Stage.Clock.Seconds + QuickFlight;
        bool isHurried = false;
        for (int i = 0; i < loose; i++)
        {
            while (IsEarly()) yield return Wait.Frame;
            if (!_active) yield break;
            TurnNextBolt(part, each);
            due += each;
        }
        due += AfterQuickBolt - each;
        while (IsEarly()) yield return Wait.Frame;
        if (!_active) yield break;
        player.Building.Praise(part);
        ReturnFromState();

        bool IsEarly() => _active && !(isHurried |= player.Stage.Input.WasAnythingPressed) && player.Stage.Clock.Seconds < due;
    }

    IEnumerator<Wait> ReturnSoon()
    {
        yield return Wait.Seconds(AfterLastBolt);
        // Nobody is praised for a bolt that still turns.
        while (_active && !Array.TrueForAll(_carPart!.Screws, static screw => screw.IsIn)) yield return Wait.Frame;
        if (!_active) yield break;
        // What he has done answers now, and may turn itself.
        if (player.state.IsHolding(out Wrench? wrench)) wrench.WaitBefore(camera.Transform, TakesOff);
        player.Building.Praise(_carPart!);
        // Whoever presses anything has seen enough.
        double latest = player.Stage.Clock.Seconds + Enjoys * player.Building.ShareOfTime;
        while (_active && player.Stage.Clock.Seconds < latest && !player.Stage.Input.WasAnythingPressed) yield return Wait.Frame;
        ReturnFromState();
    }

    void ReturnFromState()
    {
        if (!_active) return;
        if (!_sm.ReturnToAnyPrevious()) Clog.LogError("Can't return to previous state");
    }
}
