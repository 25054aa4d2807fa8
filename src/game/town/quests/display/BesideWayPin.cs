/*
 * Looks four times a second for something of another job near the player and keeps a pin over it.
 * LateFrame does both: the search sets the thing, and the pin follows it each frame between
 * searches.
 */
namespace Kestrum;

/// <summary>Shows whoever is at one job what lies near him for another, so that he need not come back for it.</summary>
[Needs<QuestPin>]
public sealed class BesideWayPin : CanvasComponent, ILateFrame
{
    const float Near = 40, Leaves = 50, OverThing = 0.3f; // metres
    const float BetweenLooks = 0.25f, ToRead = 4; // seconds

    [Handed] readonly GameWorld world = null!;
    [MainField] public Sprite icon = null!;

    readonly List<ClearOfMarkers> panels = [];
    readonly HashSet<Entity> told = [];
    Entity? thing;
    float untilLook;

    QuestPin pin => field ??= Object.Get<QuestPin>()!;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void LateFrame(float seconds)
    {
        bool isFree = !WorldState.IsDialogue && !WorldState.HasSomethingToSee && world.player is { IsInWorkshop: false };
        if (isFree && (untilLook -= seconds) <= 0)
        {
            untilLook = BetweenLooks;
            // Something 45 m away is not picked up anew, but stays once found, so the pin does not
            // flicker at the edge.
            thing = world.questSystem?.FindBeside(thing == null ? Near : Leaves);
            // Add is false for what was told before, so walking past again prints nothing.
            if (thing != null && told.Add(thing)) PlayerMessages.Self?.Print(new PrintMsgArgs(RLM.TranslateInsert("quest_still_listed", RLM.TranslateName(thing.nameId)), ToRead, 1));
        }
        if (isFree && thing.IsAlive() && Stage.Drawing.Camera is { } camera && world.player?.state.entLookAt != thing) pin.Show(camera, panels, thing.Transform.Position + OverThing * Vector3.UnitY, icon, thing.nameId, waitsAtBorder: true, thing: thing);
        else pin.Hide();
    }

    protected override void OnStarted() => pin.FindPanels(panels);
}
