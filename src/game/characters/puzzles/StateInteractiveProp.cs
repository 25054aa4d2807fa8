/*
 * Lets the player pick pieces of the nearest AssembledProp by touch until all are installed or he
 * leaves. Enter takes his attention, subscribes to the input and shows the close view; Exit undoes
 * each of these. Both depend on _currentProp, which is null whenever no prop is being worked on.
 */
namespace Kestrum;

/// <summary>The player kneels before a thing in pieces and puts one after the other where it belongs.</summary>
public sealed class StateInteractiveProp(GameStateMachine sm, TouchScrewInput input, PlayerController player, KneelingUI ui) : StateBase(sm)
{
    /// <summary>A share of the screen's height.</summary>
    const float Fingertip = 0.1f;

    AssembledProp? _currentProp;

    public override Task Enter(CancellationToken token)
    {
        _currentProp = player.NearestProp;
        // Nothing has been taken or subscribed yet, and Exit returns early on the same null.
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
        PropPartView? piece = point is { } at ? PieceAt(prop, at) : prop.Parts.Find(static one => !one.IsInstalled);
        if (piece == null) return;
        piece.PlayInstallAnimation();
        player.world.asmSounds?.PlayCarPartInstalled();
        if (!prop.IsFullyAssembled()) return;
        // The prop opens its slot, lever and rewards first, then the state is left.
        prop.OnAssemblingComplete();
        ExitState();
    }

    /// <summary>The one whose shape is nearest. Some are as thin as a rod, and fingers are not.</summary>
    PropPartView? PieceAt(AssembledProp prop, Vector2 point)
    {
        // The search starts at a tenth of the screen's height, so only corners closer than that
        // count. On a screen 1080 high the limit is 108: corners 90 and 40 away give the piece
        // with the 40, one 120 away gives null, and the touch is ignored.
        Camera eye = player.Stage.Drawing.Camera!;
        (PropPartView? nearest, float least) = (null, Fingertip * player.Stage.Drawing.ScreenSize.Y);
        foreach (PropPartView piece in prop.Parts)
        {
            if (piece.IsInstalled || piece.Object.Get<MeshView>()?.Mesh is not { } mesh) continue;
            foreach (ref readonly MeshVertex corner in mesh.Vertices)
            {
                Vector3 seen = eye.ToScreen(piece.Transform.PointToWorld(corner.Position));
                float away = Vector2.Distance(new Vector2(seen.X, seen.Y), point);
                // Corners behind the eye can project onto the screen as well, so depth must be
                // positive.
                if (seen.Z > 0 && away < least) (nearest, least) = (piece, away);
            }
        }
        return nearest;
    }

    void ExitState()
    {
        // With no earlier state to return to, the player ends up on foot.
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateOnFoot>();
    }
}
