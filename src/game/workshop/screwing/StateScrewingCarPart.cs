namespace Kestrum;

/// <summary>The player turns the bolts of one part, and sees nothing else.</summary>
public sealed class StateScrewingCarPart(GameWorld world, GameStateMachine sm, PlayerController player, InputSystem input, ScrewCamera camera) : StateBase(sm)
{
    const float MoveSeconds = 0.4f, AfterLastBolt = 0.4f;

    CarPartWithScrews? _carPart;
    bool _active;

    public override Task Enter(CancellationToken token)
    {
        if (player.state.entLookAt is not CarPartWithScrews part)
        {
            Clog.LogError("There is no part with bolts to look at.");
            return Task.CompletedTask;
        }
        (_active, _carPart) = (true, part);
        player.Stop();
        input.SetScrewInput();
        input.ScrewInput.OnTouch += OnTouch;
        input.ScrewInput.OnExit += ReturnFromState;

        part.OutlineOff();
        var loose = new List<int>(part.ScrewsCount);
        player.assembler!.GetUnscrewedBolts(part.ID, loose);
        part.SetScrewsHighlighted(loose);
        camera.ShowAt(part);
        if (player.state.IsHolding(out Wrench? wrench)) wrench.prop.PlaceAnimated(camera.Transform, wrench.wrenchVirtualCamPos, wrench.wrenchVirtualCamRot, MoveSeconds);
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        if (!_active) return Task.CompletedTask;
        _active = false;
        input.ScrewInput.OnTouch -= OnTouch;
        input.ScrewInput.OnExit -= ReturnFromState;
        input.SetFPSInput();
        _carPart?.DisableScrewingMode();
        camera.Hide();
        if (player.state.IsHolding(out Wrench? wrench)) wrench.prop.PickUpAnimated(player.holdingPoint);
        return Task.CompletedTask;
    }

    void OnTouch(Vector2? point)
    {
        if ((point ?? NextBolt()) is { } at && player.TryScrewBolt(at)) world.sm!.StartRoutine(ReturnSoon());
    }

    Vector2? NextBolt()
    {
        foreach (ScrewView screw in _carPart!.Screws)
        {
            if (screw.isInstalled) continue;
            Vector3 seen = player.camera.fpsCamera.Stage.Drawing.Camera!.ToScreen(screw.Transform.Position);
            return new Vector2(seen.X, seen.Y);
        }
        return null;
    }

    IEnumerator<Wait> ReturnSoon()
    {
        yield return Wait.Seconds(AfterLastBolt);
        ReturnFromState();
    }

    void ReturnFromState()
    {
        if (!_active) return;
        if (!_sm.ReturnToAnyPrevious()) Clog.LogError("Can't return to previous state");
    }
}
