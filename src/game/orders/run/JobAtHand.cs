/*
 * Turns the order to the step that the player's hands point to. Follow compares what he holds,
 * sees and has chosen with the last time, and only after a change asks Find for a fitting open
 * step. If none fits, the current step stays.
 */
namespace Kestrum;

/// <summary>The player does the jobs of an order as he likes. What he holds, and what he looks at with it, tells which one he means.</summary>
sealed class JobAtHand(OrderWork work, GameWorld world)
{
    (Entity? Held, Entity? Seen, Color? Chosen, int Done) known;

    public void Follow()
    {
        if (work.IsComplete || world.player is not { } player) return;
        Entity? held = player.state.entHeldMain, seen = player.state.entLookAt;
        Color? chosen = (held as PaintInstrument)?.brush.brushColor;
        var now = (held, seen, chosen, work.stepsCompleted);
        if (now == known) return;
        // Only a new color in the same tool counts as a choice; picking up another tool with
        // another color does not.
        bool hasChosen = held == known.Held && chosen != known.Chosen;
        known = now;
        int? wanted = null;
        if (held is PaintInstrument tool)
        {
            // Null, for anything but the body or a fitted part, matches no step in Find, while an
            // empty place there matches any.
            string? place = seen switch { CarBase => CarSurfaces.BodyId, MainCarPart { Flags.IsInstalled: true } part => part.PlaceID, _ => null };
            wanted = Find(tool.Work, place);
            if (wanted == null && hasChosen) wanted = Find(tool.Work, color: tool);
            if (wanted == null && work.CurrentStep.Work != tool.Work) wanted = Find(tool.Work);
        }
        else if ((player.state.HeldPart ?? player.Building.LooseOne) is { } part)
            wanted = Find(null, part.PlaceID) ?? (work.CurrentStep.Work == null ? null : Find(null));
        if (wanted is { } step) work.TurnTo(step);
    }

    /// <summary>Rather the one he is at.</summary>
    int? Find(SurfaceWork? kind, string? place = "", PaintInstrument? color = null)
    {
        if (IsMeant(work.Current)) return work.Current;
        for (int i = 0; i < work.Order.steps.Count; i++)
            if (IsMeant(i))
                return i;
        return null;

        // Without a color to compare, the left side is null, which differs from false, so the step
        // passes.
        bool IsMeant(int step) => work.Order.steps[step].Work == kind && place != null && (place == "" || work.PlacesOf(step).Contains(place))
            && color?.brush.IsRight(work.Order.steps[step].targetColor) != false && work.IsOpen(step);
    }
}
