namespace Kestrum;

/// <summary>The player kneels before a thing in pieces and puts one after the other where it belongs.</summary>
public sealed class StateInteractiveProp(GameStateMachine sm, TouchScrewInput input, PlayerController player, KneelingUI ui) : StateBase(sm)
{
    const float Reach = 3;

    AssembledProp? _currentProp;

    public override Task Enter(CancellationToken token)
    {
        _currentProp = player.NearestProp;
        if (_currentProp == null) return Task.CompletedTask;
        player.attention.Take(this, Holds.Everything, input);
        input.OnTouch += OnTouch;
        input.OnExit += ExitState;
        ui.Show(ExitState);
        _currentProp.VirtualCamera.Active = true;
        _currentProp.HighlightUninstalled();
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_glowing_pieces", 4, 0.6f));
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        if (_currentProp == null) return Task.CompletedTask;
        input.OnTouch -= OnTouch;
        input.OnExit -= ExitState;
        ui.Hide();
        player.attention.GiveBack(this);
        _currentProp.VirtualCamera.Active = false;
        _currentProp.DisableAllHighlights();
        _currentProp = null;
        return Task.CompletedTask;
    }

    /// <summary>Without a point, the next piece is meant.</summary>
    void OnTouch(Vector2? point)
    {
        if (_currentProp is not { } prop) return;
        PropPartView? piece = point is { } at ? PieceAt(at) : prop.Parts.Find(static one => !one.IsInstalled);
        if (piece == null || !prop.Parts.Contains(piece) || piece.IsInstalled) return;
        piece.PlayInstallAnimation();
        player.world.asmSounds?.PlayCarPartInstalled();
        if (!prop.IsFullyAssembled()) return;
        prop.OnAssemblingComplete();
        ExitState();
    }

    PropPartView? PieceAt(Vector2 point)
    {
        (Vector3 from, Vector3 way) = player.Stage.Drawing.Camera!.RayAt(point);
        return player.Stage.Physics.Ray(from, way, Reach, new HitFilter(LayerMask.All, WithTriggers: true), out Hit hit) ? hit.Object.Get<PropPartView>() : null;
    }

    void ExitState()
    {
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateAssembling>();
    }
}
