/*
 * Decides anew each late frame whether a pin hangs over the player's main car, while QuestPin
 * shows or hides it on the panels gathered once at the start.
 */
namespace Kestrum;

/// <summary>Leads whoever went off on foot back to his car.</summary>
[Needs<QuestPin>]
public sealed class ParkedCarPin : CanvasComponent, ILateFrame
{
    const float Beside = 9, AtCar = 4, OverRoof = 1.9f; // metres

    [Handed] readonly GameWorld world = null!;
    [MainField] public Sprite icon = null!;

    readonly List<ClearOfMarkers> panels = [];
    QuestPin pin => field ??= Object.Get<QuestPin>()!;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void LateFrame(float seconds)
    {
        // Distances are taken flat and compared squared: more than 9 m away means above 81. The
        // test also proves that camera and car exist, which Show below relies on, so neither check
        // can go without guarding that call.
        bool isAway = !WorldState.IsDialogue && !WorldState.HasSomethingToSee && Stage.Drawing.Camera != null
            && world is { player: { IsInWorkshop: false, state.flags.IsInCar: false } player, mainCarView: { State.isInsideGarage: false } car }
            && (car.Transform.Position - player.Transform.Position).XZDistance2() > Beside * Beside
            && !(world.questSystem?.pathTargetPoint1 is { } goal && (goal.Position - car.Transform.Position).XZDistance2() < AtCar * AtCar); // then the job's mark hangs there
        if (isAway) pin.Show(Stage.Drawing.Camera!, panels, world.mainCarView!.Transform.Position + OverRoof * Vector3.UnitY, icon, "", waitsAtBorder: true);
        else pin.Hide();
    }

    protected override void OnStarted() => pin.FindPanels(panels);
}
